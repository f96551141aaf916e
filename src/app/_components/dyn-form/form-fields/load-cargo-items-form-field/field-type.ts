/*
 * Registers the field for load carriers with its model and view. The one service listed becomes
 * the third constructor argument of the model, after element and context.
 */
import { CargoItemTypesService } from '../../../../_services/cargo-item-types/cargo-item-types.service';
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { LoadCargoItemsFormField } from './load-cargo-items-form-field';
import { LoadCargoItemsFormFieldComponent } from './load-cargo-items-form-field.component';

export const fieldType = defineFieldType({
  model: LoadCargoItemsFormField,
  services: [CargoItemTypesService],
  view: LoadCargoItemsFormFieldComponent,
});
