/*
 * Joins the second form's model to the first form's component, which tells them apart by
 * `isSecondForm`.
 */
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { DynamicElementsFormFieldComponent } from './dynamic-elements-form-field.component';
import { DynamicElements2FormField } from './dynamic-elements2-form-field';

export const fieldType = defineFieldType({
  model: DynamicElements2FormField,
  view: DynamicElementsFormFieldComponent,
});
