/*
 * Ties the model of the weekly material field to the component that shows it, as one field type.
 */
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { WeeklyMaterialFormField } from './weekly-material-form-field';
import { WeeklyMaterialFormFieldComponent } from './weekly-material-form-field.component';

export const fieldType = defineFieldType({
  model: WeeklyMaterialFormField,
  view: WeeklyMaterialFormFieldComponent,
});
