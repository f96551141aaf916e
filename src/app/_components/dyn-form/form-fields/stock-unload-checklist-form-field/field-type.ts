/*
 * Ties the model of the unload checklist to its view, and lists the services in the order in which
 * the model's constructor takes them after element and context.
 */
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { MaterialsService } from '../../../../_services/materials/materials.service';
import { StockService } from '../../../../_services/stock/stock.service';
import { StockUnloadChecklistFormField } from './stock-unload-checklist-form-field';
import { StockUnloadChecklistFormFieldComponent } from './stock-unload-checklist-form-field.component';

export const fieldType = defineFieldType({
  model: StockUnloadChecklistFormField,
  services: [StockService, MaterialsService],
  view: StockUnloadChecklistFormFieldComponent,
});
