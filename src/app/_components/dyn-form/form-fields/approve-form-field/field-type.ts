/*
 * Joins the approve model and its view into one field type for the form engine and lists the
 * placeholder parser as its service.
 */
import { PlaceholderParserService } from '../../../../_services/placeholder-parser/placeholder-parser.service';
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { ApproveFormField } from './approve-form-field';
import { ApproveFormFieldComponent } from './approve-form-field.component';

export const fieldType = defineFieldType({
  model: ApproveFormField,
  services: [PlaceholderParserService],
  view: ApproveFormFieldComponent,
});
