/*
 * Pairs the model of the workweek field with its view, as one definition for the form engine.
 */
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { WorkweekFormField } from './workweek-form-field';
import { WorkweekFormFieldComponent } from './workweek-form-field.component';

export const fieldType = defineFieldType({ model: WorkweekFormField, view: WorkweekFormFieldComponent });
