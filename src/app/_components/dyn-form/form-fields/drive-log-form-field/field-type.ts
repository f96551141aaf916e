/*
 * Joins the drive log's model and its component into one field type for the form engine.
 */
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { DriveLogFormField } from './drive-log-form-field';
import { DriveLogFormFieldComponent } from './drive-log-form-field.component';

export const fieldType = defineFieldType({ model: DriveLogFormField, view: DriveLogFormFieldComponent });
