/*
 * Pairs the model with a component that shows nothing, as its value is not for the user.
 */
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { NothingShownComponent } from '../../parts/nothing-shown.component';
import { TakeOverTourFormField } from './take-over-tour-form-field';

export const fieldType = defineFieldType({ model: TakeOverTourFormField, view: NothingShownComponent });
