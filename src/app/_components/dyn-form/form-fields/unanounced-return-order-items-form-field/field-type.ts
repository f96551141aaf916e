/*
 * Ties the model of unannounced return items to its component, so that the form engine can use
 * both as one field type.
 */
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { UnannouncedReturnOrderItemFormField } from './unannounced-return-order-item-form-field';
import { UnannouncedReturnOrderItemFormFieldComponent } from './unannounced-return-order-item-form-field.component';

export const fieldType = defineFieldType({
  model: UnannouncedReturnOrderItemFormField,
  view: UnannouncedReturnOrderItemFormFieldComponent,
});
