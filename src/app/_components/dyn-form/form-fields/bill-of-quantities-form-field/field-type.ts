/*
 * Ties the bill of quantities model to its view and to the four services it is declared with, as
 * one field type definition for the form engine.
 */
import { BillOfQuantitiesPositionsService } from '../../../../_services/bill-of-quantities-positions/bill-of-quantities-positions.service';
import { BillOfQuantitiesService } from '../../../../_services/bill-of-quantities/bill-of-quantities.service';
import { ClientStateService } from '../../../../_services/client-state/client-state.service';
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { withTypedFormulas } from '../../../../_services/form-engine/typed-formula';
import { ServicejobsService } from '../../../../_services/servicejobs/servicejobs.service';
import { BillOfQuantitiesFormField } from './bill-of-quantities-form-field';
import { BillOfQuantitiesFormFieldComponent } from './bill-of-quantities-form-field.component';

/**
 * The definition passes through withTypedFormulas before it is exported, so importers get the
 * wrapped one; the cargo items field exports the result of defineFieldType as it is.
 */
export const fieldType = withTypedFormulas(
  defineFieldType({
    model: BillOfQuantitiesFormField,
    services: [
      ServicejobsService,
      BillOfQuantitiesService,
      BillOfQuantitiesPositionsService,
      ClientStateService,
    ],
    view: BillOfQuantitiesFormFieldComponent,
  }),
);
