/*
 * Joins the first form of the repeating group to the component that both forms are drawn with.
 */
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { DynamicElementsFormField } from './dynamic-elements-form-field';
import { DynamicElementsFormFieldComponent } from './dynamic-elements-form-field.component';

export const fieldType = defineFieldType({
  model: DynamicElementsFormField,
  view: DynamicElementsFormFieldComponent,
});
