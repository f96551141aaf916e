import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { ParagraphFormField } from './paragraph-form-field';
import { ParagraphFormFieldComponent } from './paragraph-form-field.component';

export const fieldType = defineFieldType({ model: ParagraphFormField, view: ParagraphFormFieldComponent });
