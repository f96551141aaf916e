/*
 * Joins the model that stores the reference day with the view that shows it, as one field type.
 */
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { ReferenceTimestampFormField } from './reference-timestamp-form-field';
import { ReferenceTimestampFormFieldComponent } from './reference-timestamp-form-field.component';

export const fieldType = defineFieldType({
  model: ReferenceTimestampFormField,
  view: ReferenceTimestampFormFieldComponent,
});
