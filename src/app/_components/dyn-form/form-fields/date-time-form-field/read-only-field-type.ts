import { defineFieldType } from '../../field-type';
import { ReadOnlyDateTimeFormField } from './date-time-form-field';
import { DateTimeFormFieldComponent } from './date-time-form-field.component';

export const fieldType = defineFieldType({
  model: ReadOnlyDateTimeFormField,
  view: DateTimeFormFieldComponent,
});
