/*
 * Registers the advice field with the form engine, pairing its model with its view. The services
 * let the model find stops, their jobs and branches, and fill in placeholders.
 */
import { BranchesService } from '../../../../_services/branches/branches.service';
import { ClientStateService } from '../../../../_services/client-state/client-state.service';
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { PlaceholderParserService } from '../../../../_services/placeholder-parser/placeholder-parser.service';
import { ServicejobsService } from '../../../../_services/servicejobs/servicejobs.service';
import { TourStopsService } from '../../../../_services/tour-stop/tour-stops.service';
import { AvisoFormField } from './aviso-form-field';
import { AvisoFormFieldComponent } from './aviso-form-field.component';

/**
 * The order of the services equals that of the constructor's parameters after element and context,
 * so both have to change together.
 */
export const fieldType = defineFieldType({
  model: AvisoFormField,
  services: [
    ClientStateService,
    TourStopsService,
    ServicejobsService,
    BranchesService,
    PlaceholderParserService,
  ],
  view: AvisoFormFieldComponent,
});
