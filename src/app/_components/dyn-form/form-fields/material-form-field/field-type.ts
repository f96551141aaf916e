import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { MaterialsService } from '../../../../_services/materials/materials.service';
import { MaterialFormField } from './material-form-field';
import { MaterialFormFieldComponent } from './material-form-field.component';

export const fieldType = defineFieldType({
  model: MaterialFormField,
  services: [MaterialsService],
  view: MaterialFormFieldComponent,
});
