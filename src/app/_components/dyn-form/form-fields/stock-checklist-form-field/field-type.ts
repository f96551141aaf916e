/*
 * Joins the model and the view of the stock checklist and names the services that the model needs.
 * Their order is that of the constructor's parameters after the element and the context, so a
 * service added or moved here has to be added or moved there as well.
 */
import { BranchTypesService } from '../../../../_services/branch-types/branch-types.service';
import { BranchesService } from '../../../../_services/branches/branches.service';
import { ClientStateService } from '../../../../_services/client-state/client-state.service';
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { HapticsService } from '../../../../_services/haptics/haptics.service';
import { MaterialsService } from '../../../../_services/materials/materials.service';
import { ServicejobsService } from '../../../../_services/servicejobs/servicejobs.service';
import { StockService } from '../../../../_services/stock/stock.service';
import { StockChecklistFormField } from './stock-checklist-form-field';
import { StockChecklistFormFieldComponent } from './stock-checklist-form-field.component';

export const fieldType = defineFieldType({
  model: StockChecklistFormField,
  services: [
    StockService,
    MaterialsService,
    ServicejobsService,
    BranchesService,
    BranchTypesService,
    HapticsService,
    ClientStateService,
  ],
  view: StockChecklistFormFieldComponent,
});
