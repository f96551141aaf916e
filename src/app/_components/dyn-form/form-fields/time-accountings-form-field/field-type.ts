/*
 * Ties the model of the time accountings field to the component that shows it, as one field type.
 */
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { TimeAccountingsFormField } from './time-accountings-form-field';
import { TimeAccountingsFormFieldComponent } from './time-accountings-form-field.component';

export const fieldType = defineFieldType({
  model: TimeAccountingsFormField,
  view: TimeAccountingsFormFieldComponent,
});
