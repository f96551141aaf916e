/*
 * Pairs the checkbox model with the component that shows it, as one type of form field.
 */
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { CheckboxFormField } from './checkbox-form-field';
import { CheckboxFormFieldComponent } from './checkbox-form-field.component';

export const fieldType = defineFieldType({ model: CheckboxFormField, view: CheckboxFormFieldComponent });
