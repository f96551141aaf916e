import { BranchesService } from '../../../../_services/branches/branches.service';
import { ClientStateService } from '../../../../_services/client-state/client-state.service';
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { ServicejobsService } from '../../../../_services/servicejobs/servicejobs.service';
import { PaymentFormField } from './payment-form-field';
import { PaymentFormFieldComponent } from './payment-form-field.component';

export const fieldType = defineFieldType({
  model: PaymentFormField,
  services: [ClientStateService, ServicejobsService, BranchesService],
  view: PaymentFormFieldComponent,
});
