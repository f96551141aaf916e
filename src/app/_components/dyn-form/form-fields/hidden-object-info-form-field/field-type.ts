/*
 * Ties the model to a view that shows nothing; the services stand in the order in which the
 * model's constructor takes them after element and context.
 */
import { ClientStateService } from '../../../../_services/client-state/client-state.service';
import { ServicejobsService } from '../../../../_services/servicejobs/servicejobs.service';
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { NothingShownComponent } from '../../parts/nothing-shown.component';
import { HiddenObjectInfoFormFormField } from './hidden-object-info-form-field';

export const fieldType = defineFieldType({
  model: HiddenObjectInfoFormFormField,
  services: [ClientStateService, ServicejobsService],
  view: NothingShownComponent,
});
