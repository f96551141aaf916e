/*
 * Declares the cargo items field for the form engine: its model, its view and the services it
 * works with.
 */
import { CargoItemsService } from '../../../../_services/cargo-items/cargo-items.service';
import { ClientStateService } from '../../../../_services/client-state/client-state.service';
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { TourStopsService } from '../../../../_services/tour-stop/tour-stops.service';
import { CargoItemsFormField } from './cargo-items-form-field';
import { CargoItemsFormFieldComponent } from './cargo-items-form-field.component';

/**
 * The services stand in the order in which the model's constructor takes them after element and
 * context, so a change to one list needs the same change to the other.
 */
export const fieldType = defineFieldType({
  model: CargoItemsFormField,
  services: [ClientStateService, CargoItemsService, TourStopsService],
  view: CargoItemsFormFieldComponent,
});
