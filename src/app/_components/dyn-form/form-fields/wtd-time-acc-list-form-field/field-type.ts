/*
 * Pairs the model of the list of working times with its view, as one definition for the form
 * engine.
 */
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { WtdTimeAccListFormField } from './wtd-time-acc-list-form-field';
import { WtdTimeAccListFormFieldComponent } from './wtd-time-acc-list-form-field.component';

export const fieldType = defineFieldType({
  model: WtdTimeAccListFormField,
  view: WtdTimeAccListFormFieldComponent,
});
