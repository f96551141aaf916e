import { ClientStateService } from '../../../../_services/client-state/client-state.service';
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { TourStopsService } from '../../../../_services/tour-stop/tour-stops.service';
import { TourService } from '../../../../_services/tour/tour.service';
import { SelectFormFieldComponent } from '../select-form-field/select-form-field.component';
import { MoveToTourFormField } from './move-to-tour-form-field';

export const fieldType = defineFieldType({
  model: MoveToTourFormField,
  services: [TourService, TourStopsService, ClientStateService],
  view: SelectFormFieldComponent,
});
