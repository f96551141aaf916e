/*
 * Joins the separator's model and its view in one definition; the model asks for no services.
 */
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { SeparatorFormField } from './separator-form-field';
import { SeparatorFormFieldComponent } from './separator-form-field.component';

export const fieldType = defineFieldType({ model: SeparatorFormField, view: SeparatorFormFieldComponent });
