/*
 * Ties the model of the order items field to its view and names the services that the model is
 * built with, wrapped so that typed formulas are supported.
 */
import { ClientStateService } from '../../../../_services/client-state/client-state.service';
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { withTypedFormulas } from '../../../../_services/form-engine/typed-formula';
import { HapticsService } from '../../../../_services/haptics/haptics.service';
import { MaterialsService } from '../../../../_services/materials/materials.service';
import { OrderItemsService } from '../../../../_services/order-items/order-items.service';
import { ServicejobsService } from '../../../../_services/servicejobs/servicejobs.service';
import { OrderItemsFormField } from './order-items-form-field';
import { OrderItemsFormFieldComponent } from './order-items-form-field.component';

/**
 * The services stand in the order of the model's constructor parameters after element and context;
 * change both together.
 */
export const fieldType = withTypedFormulas(
  defineFieldType({
    model: OrderItemsFormField,
    services: [ClientStateService, ServicejobsService, OrderItemsService, MaterialsService, HapticsService],
    view: OrderItemsFormFieldComponent,
  }),
);
