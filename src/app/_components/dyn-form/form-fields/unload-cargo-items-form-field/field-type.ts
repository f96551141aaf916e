/*
 * Ties the model for unloading cargo to its component and names the services that the model needs.
 */
import { CargoItemTypesService } from '../../../../_services/cargo-item-types/cargo-item-types.service';
import { CargoItemsService } from '../../../../_services/cargo-items/cargo-items.service';
import { ClientStateService } from '../../../../_services/client-state/client-state.service';
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { UnloadCargoItemsFormField } from './unload-cargo-items-form-field';
import { UnloadCargoItemsFormFieldComponent } from './unload-cargo-items-form-field.component';

/**
 * The services stand in the order in which the model's constructor takes them after element and
 * context; keep the two in step.
 */
export const fieldType = defineFieldType({
  model: UnloadCargoItemsFormField,
  services: [ClientStateService, CargoItemsService, CargoItemTypesService],
  view: UnloadCargoItemsFormFieldComponent,
});
