/*
 * Joins the model of the process step field to its view for the form engine.
 */
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { ProcessStepFormField } from './processstep-form-field';
import { ProcessStepFormFieldComponent } from './processstep-form-field.component';

export const fieldType = defineFieldType({
  model: ProcessStepFormField,
  view: ProcessStepFormFieldComponent,
});
