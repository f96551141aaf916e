/*
 * Ties the model of the jobs with their cargo rows to its view; the services must match the
 * model's constructor, which takes client state, cargo items and service jobs in this order after
 * element and context.
 */
import { CargoItemsService } from '../../../../_services/cargo-items/cargo-items.service';
import { ClientStateService } from '../../../../_services/client-state/client-state.service';
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { ServicejobsService } from '../../../../_services/servicejobs/servicejobs.service';
import { JobGroupCargoItemsFormField } from './job-group-cargo-items-form-field';
import { JobGroupCargoItemsFormFieldComponent } from './job-group-cargo-items-form-field.component';

export const fieldType = defineFieldType({
  model: JobGroupCargoItemsFormField,
  services: [ClientStateService, CargoItemsService, ServicejobsService],
  view: JobGroupCargoItemsFormFieldComponent,
});
