import { defineFieldType } from '../../field-type';
import { ParagraphFormField } from './paragraph-form-field';
import { ParagraphFormFieldComponent } from './paragraph-form-field.component';

export const fieldType = defineFieldType({ model: ParagraphFormField, view: ParagraphFormFieldComponent });
