/*
 * Pairs the model of the workdone field with its view, as one definition for the form engine.
 */
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { WorkdoneFormField } from './workdone-form-field';
import { WorkdoneFormFieldComponent } from './workdone-form-field.component';

export const fieldType = defineFieldType({ model: WorkdoneFormField, view: WorkdoneFormFieldComponent });
