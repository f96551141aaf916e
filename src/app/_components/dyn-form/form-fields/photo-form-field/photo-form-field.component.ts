/*
 * Lets the user take, replace and remove the one photo of a field. The control holds only a
 * reference to the file, from which the displayed photo is derived. Both actions do nothing once
 * the form is finished.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ImageService } from '../../../../_services/image/image.service';
import { toText } from '../../../../_util/functions/values';
import { FormFieldView } from '../../form-field-view';
import { CaptureButtonComponent } from '../../parts/capture-button.component';
import { FieldErrorComponent } from '../../parts/field-error.component';
import { FieldLabelComponent } from '../../parts/field-label.component';
import { injectCapture } from '../../parts/inject-capture';
import { PhotoComponent } from '../../parts/photo.component';
import { PhotoFormField } from './photo-form-field';

@Component({
  selector: 'app-photo-form-field',
  templateUrl: './photo-form-field.component.html',
  imports: [CaptureButtonComponent, FieldErrorComponent, FieldLabelComponent, PhotoComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PhotoFormFieldComponent extends FormFieldView<PhotoFormField> {
  /** Nothing for a photo whose file is gone. */
  protected readonly photo = computed(() => {
    const value = toText(this.control()?.value);
    return value === this.missing() ? '' : value;
  });
  /**
   * Holds a reference and not a flag, so a new photo with another reference is shown without any
   * reset.
   */
  protected readonly missing = signal('');

  private readonly images = inject(ImageService);
  private readonly capture = injectCapture('PHOTO');

  protected async photoRequested(): Promise<void> {
    if (this.isFormFinished()) return;
    // Taken before the wait, so the photo goes to the control it was requested for.
    const control = this.control();
    await this.capture(async () => {
      const { sources, allowEdit } = this.formField();
      const image = await this.images.getPhotoWithPromt(sources, allowEdit);
      const value = this.images.getFormValueFromKEZImage(image);
      // If no value comes back, the former photo stays.
      if (value) control?.set(value);
    });
  }

  /** The file stays: the form may have been begun with the values of another one. */
  protected deleteImage(): void {
    if (!this.isFormFinished()) this.control()?.set(undefined);
  }
}
