/*
 * Joins the model of the sum field to its view for the form engine.
 */
import { defineFieldType } from '../../../../../_services/form-engine/field-type';
import { SumFormField } from './sum-form-field';
import { SumFormFieldComponent } from './sum-form-field.component';

export const fieldType = defineFieldType({ model: SumFormField, view: SumFormFieldComponent });
