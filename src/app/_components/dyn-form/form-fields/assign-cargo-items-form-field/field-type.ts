/*
 * Registers the cargo assignment with the form engine by pairing its model with its view and
 * naming the services that the model works with.
 */
import { CargoItemTypesService } from '../../../../_services/cargo-item-types/cargo-item-types.service';
import { CargoItemsService } from '../../../../_services/cargo-items/cargo-items.service';
import { ClientStateService } from '../../../../_services/client-state/client-state.service';
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { AssignCargoItemsFormField } from './assign-cargo-items-form-field';
import { AssignCargoItemsFormFieldComponent } from './assign-cargo-items-form-field.component';

/**
 * The services stand in the order in which the model's constructor takes them after element and
 * context.
 */
export const fieldType = defineFieldType({
  model: AssignCargoItemsFormField,
  services: [ClientStateService, CargoItemsService, CargoItemTypesService],
  view: AssignCargoItemsFormFieldComponent,
});
