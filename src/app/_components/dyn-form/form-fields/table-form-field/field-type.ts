/*
 * Joins the model of the table field and its view into one field type.
 */
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { TableFormField } from './table-form-field';
import { TableFormFieldComponent } from './table-form-field.component';

export const fieldType = defineFieldType({ model: TableFormField, view: TableFormFieldComponent });
