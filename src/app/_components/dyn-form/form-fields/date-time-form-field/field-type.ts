/*
 * Pairs the date and time model with the component that shows and picks its moment.
 */
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { DateTimeFormField } from './date-time-form-field';
import { DateTimeFormFieldComponent } from './date-time-form-field.component';

export const fieldType = defineFieldType({ model: DateTimeFormField, view: DateTimeFormFieldComponent });
