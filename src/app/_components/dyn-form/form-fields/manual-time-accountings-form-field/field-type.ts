/*
 * Registers the field for manually entered working times with its model and view, and names
 * Choices and EmployeeService as the services the model is created with.
 */
import { EmployeeService } from '../../../../_services/employee/employee.service';
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { Choices } from '../../rows/choices';
import { ManualTimeAccontingsFormField } from './manual-time-accountings-form-field';
import { ManualTimeAccontingsFormFieldComponent } from './manual-time-accountings-form-field.component';

export const fieldType = defineFieldType({
  model: ManualTimeAccontingsFormField,
  services: [Choices, EmployeeService],
  view: ManualTimeAccontingsFormFieldComponent,
});
