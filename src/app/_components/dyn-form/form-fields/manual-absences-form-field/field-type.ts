/*
 * Registers the field for absences with its model and view; Choices is passed to the constructor
 * after element and context.
 */
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { Choices } from '../../rows/choices';
import { ManualAbsencesFormField } from './manual-absences-form-field';
import { ManualAbsencesFormFieldComponent } from './manual-absences-form-field.component';

export const fieldType = defineFieldType({
  model: ManualAbsencesFormField,
  services: [Choices],
  view: ManualAbsencesFormFieldComponent,
});
