/*
 * Joins the driving sales model to the component that draws it, and lists the stock and materials
 * services with the type, which only this pair needs here.
 */
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { MaterialsService } from '../../../../_services/materials/materials.service';
import { StockService } from '../../../../_services/stock/stock.service';
import { DrivingSalesFormField } from './driving-sales-form-field';
import { DrivingSalesFormFieldComponent } from './driving-sales-form-field.component';

export const fieldType = defineFieldType({
  model: DrivingSalesFormField,
  services: [StockService, MaterialsService],
  view: DrivingSalesFormFieldComponent,
});
