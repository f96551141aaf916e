import { defineFieldType } from '../../field-type';
import { TextFormField } from './text-form-field';
import { TextFormFieldComponent } from './text-form-field.component';

export const fieldType = defineFieldType({ model: TextFormField, view: TextFormFieldComponent });
