/*
 * Pairs the model of the text field with the component that shows it.
 */
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { TextFormField } from './text-form-field';
import { TextFormFieldComponent } from './text-form-field.component';

export const fieldType = defineFieldType({ model: TextFormField, view: TextFormFieldComponent });
