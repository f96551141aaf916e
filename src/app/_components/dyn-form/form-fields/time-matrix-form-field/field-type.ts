/*
 * Ties the model of the time matrix to the component that shows it.
 */
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { TimeMatrixFormField } from './time-matrix-form-field';
import { TimeMatrixFormFieldComponent } from './time-matrix-form-field.component';

export const fieldType = defineFieldType({ model: TimeMatrixFormField, view: TimeMatrixFormFieldComponent });
