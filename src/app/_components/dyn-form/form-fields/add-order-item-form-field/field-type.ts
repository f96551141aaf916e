/*
 * Pairs the model of added order items with its view; the model takes nothing beyond element and
 * context.
 */
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { AddOrderItemFormField } from './add-order-item-form-field';
import { AddOrderItemFormFieldComponent } from './add-order-item-form-field.component';

export const fieldType = defineFieldType({
  model: AddOrderItemFormField,
  view: AddOrderItemFormFieldComponent,
});
