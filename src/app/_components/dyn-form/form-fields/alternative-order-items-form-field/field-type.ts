/*
 * Joins the model to its view and adds typed formulas to the result. The services are passed to
 * the model's constructor after element and context in the order listed, so a change to those
 * parameters has to be made in the list as well.
 */
import { ClientStateService } from '../../../../_services/client-state/client-state.service';
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { withTypedFormulas } from '../../../../_services/form-engine/typed-formula';
import { MaterialsService } from '../../../../_services/materials/materials.service';
import { OrderItemsService } from '../../../../_services/order-items/order-items.service';
import { AlternativeOrderItemsFormField } from './alternative-order-items-form-field';
import { AlternativeOrderItemsFormFieldComponent } from './alternative-order-items-form-field.component';

export const fieldType = withTypedFormulas(
  defineFieldType({
    model: AlternativeOrderItemsFormField,
    services: [ClientStateService, OrderItemsService, MaterialsService],
    view: AlternativeOrderItemsFormFieldComponent,
  }),
);
