/*
 * Ties the label's model to its view, without services, as the model's constructor takes just
 * element and context.
 */
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { LabelFormField } from './label-form-field';
import { LabelFormFieldComponent } from './label-form-field.component';

export const fieldType = defineFieldType({ model: LabelFormField, view: LabelFormFieldComponent });
