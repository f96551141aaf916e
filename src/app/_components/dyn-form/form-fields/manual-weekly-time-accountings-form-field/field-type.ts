/*
 * Joins the weekly time accounting model with its view; the services stand in the order in which
 * the model's constructor takes them, behind element and context.
 */
import { EmployeeService } from '../../../../_services/employee/employee.service';
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { Choices } from '../../rows/choices';
import { ManualWeeklyTimeAccountingsFormField } from './manual-weekly-time-accountings-form-field';
import { ManualWeeklyTimeAccountingsFormFieldComponent } from './manual-weekly-time-accountings-form-field.component';

export const fieldType = defineFieldType({
  model: ManualWeeklyTimeAccountingsFormField,
  services: [Choices, EmployeeService],
  view: ManualWeeklyTimeAccountingsFormFieldComponent,
});
