/*
 * Pairs the read-only model with the ordinary date component, so that both kinds look alike.
 */
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { ReadOnlyDateTimeFormField } from './date-time-form-field';
import { DateTimeFormFieldComponent } from './date-time-form-field.component';

export const fieldType = defineFieldType({
  model: ReadOnlyDateTimeFormField,
  view: DateTimeFormFieldComponent,
});
