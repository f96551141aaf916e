/*
 * Registers the list field with the form engine: its model, its view and the services the model is
 * built with. The services stand in the order in which the constructor of ListFormField takes them
 * after element and context, so both must change together.
 */
import { BranchesService } from '../../../../_services/branches/branches.service';
import { ClientStateService } from '../../../../_services/client-state/client-state.service';
import { EmployeeService } from '../../../../_services/employee/employee.service';
import { ServicejobsService } from '../../../../_services/servicejobs/servicejobs.service';
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { ListFormField } from './list-form-field';
import { ListFormFieldComponent } from './list-form-field.component';

export const fieldType = defineFieldType({
  model: ListFormField,
  services: [ClientStateService, ServicejobsService, BranchesService, EmployeeService],
  view: ListFormFieldComponent,
});
