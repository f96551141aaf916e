/*
 * Joins the radio field to its view and names the app parameters as a service its model needs.
 */
import { AppParameterService } from '../../../../_services/app-parameter/app-parameter.service';
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { RadioFormField } from './radio-form-field';
import { RadioFormFieldComponent } from './radio-form-field.component';

export const fieldType = defineFieldType({
  model: RadioFormField,
  services: [AppParameterService],
  view: RadioFormFieldComponent,
});
