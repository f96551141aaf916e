import { defineFieldType } from '../../field-type';
import { ReferenceTimestampFormField } from './reference-timestamp-form-field';
import { ReferenceTimestampFormFieldComponent } from './reference-timestamp-form-field.component';

export const fieldType = defineFieldType({
  model: ReferenceTimestampFormField,
  view: ReferenceTimestampFormFieldComponent,
});
