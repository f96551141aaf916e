import { FormFiles } from '../../../../_services/dyn-forms/form-files';
import { ImageService } from '../../../../_services/image/image.service';
import { defineFieldType } from '../../../../_services/form-engine/field-type';
import { MultiPhotoFormField } from './multi-photo-form-field';
import { MultiPhotoFormFieldComponent } from './multi-photo-form-field.component';

export const fieldType = defineFieldType({
  model: MultiPhotoFormField,
  services: [ImageService, FormFiles],
  view: MultiPhotoFormFieldComponent,
});
