/*
 * Joins the model of the photo field to its view for the form engine.
 */
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { PhotoFormField } from './photo-form-field';
import { PhotoFormFieldComponent } from './photo-form-field.component';

export const fieldType = defineFieldType({ model: PhotoFormField, view: PhotoFormFieldComponent });
