/*
 * Joins the signature's model, view and service; rememberSignature is the prepare step, because
 * reading the preferences is asynchronous and the model's constructor is not.
 */
import { PreferencesService } from '../../../../_services/preferences/preferences.service';
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { rememberSignature, SignatureFormField } from './signature-form-field';
import { SignatureFormFieldComponent } from './signature-form-field.component';

export const fieldType = defineFieldType({
  model: SignatureFormField,
  services: [PreferencesService],
  view: SignatureFormFieldComponent,
  prepare: rememberSignature,
});
