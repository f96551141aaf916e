import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { ErrorService } from '../../../../_services/error-handler/error.service';
import { ImageService } from '../../../../_services/image/image.service';
import { LoggingService } from '../../../../_services/logging/logging.service';
import { loadedText } from '../../../../_services/texts/texts';
import { messageOf } from '../../../../_util/functions/error-details';
import { toText } from '../../../../_util/functions/values';
import { FormFieldView } from '../../form-field-view';
import { CaptureButtonComponent } from '../../parts/capture-button.component';
import { FieldErrorComponent } from '../../parts/field-error.component';
import { FieldLabelComponent } from '../../parts/field-label.component';
import { PhotoComponent } from '../../parts/photo.component';
import { PhotoFormField } from './photo-form-field';

const NAME = 'PhotoFormFieldComponent';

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
  protected readonly missing = signal('');

  private readonly translate = inject(TranslateService);
  private readonly logger = inject(LoggingService);
  private readonly images = inject(ImageService);
  private readonly errorService = inject(ErrorService);
  private isBusy = false;

  protected async photoRequested(): Promise<void> {
    if (this.isFormFinished() || this.isBusy) return;
    this.isBusy = true;
    this.logger.log(NAME, '- Requesting Photos');
    const control = this.control();
    try {
      const { sources, allowEdit } = this.formField();
      const image = await this.images.getPhotoWithPromt(sources, allowEdit);
      const value = this.images.getFormValueFromKEZImage(image);
      if (value) control?.set(value);
    } catch (error) {
      const text = await loadedText(this.translate, 'COMPONENT.PHOTO.ERRORS.CREATE');
      this.logger.error(NAME, text, messageOf(error));
      await this.errorService.showErrorAlert(text, error);
    } finally {
      this.isBusy = false;
    }
  }

  /** The file stays: the form may have been begun with the values of another one. */
  protected deleteImage(): void {
    if (!this.isFormFinished()) this.control()?.set(undefined);
  }
}
