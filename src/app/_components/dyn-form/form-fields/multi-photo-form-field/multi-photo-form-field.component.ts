import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import type { ActionSheetButton } from '@ionic/angular';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import type { KEZImage } from '../../../../_model/kez-image';
import { ActionSheetPresenter } from '../../../../_services/action-sheet/action-sheet-presenter';
import { ImageSource } from '../../../../_services/image/image-source';
import { ImageService } from '../../../../_services/image/image.service';
import { LoggingService } from '../../../../_services/logging/logging.service';
import { loadedText } from '../../../../_services/texts/texts';
import { FormFieldView } from '../../form-field-view';
import { CaptureButtonComponent } from '../../parts/capture-button.component';
import { FieldErrorComponent } from '../../parts/field-error.component';
import { FieldLabelComponent } from '../../parts/field-label.component';
import { injectCapture } from '../../parts/inject-capture';
import { PhotoComponent } from '../../parts/photo.component';
import { MultiPhotoFormField } from './multi-photo-form-field';

const NAME = 'MultiPhotoFormFieldComponent';
const TEXTS = 'COMPONENT.MULTI-PHOTO-FORM-FIELD.SOURCES';

interface Source {
  label: string;
  /** For the log. */
  failure: string;
  acquire: (field: MultiPhotoFormField) => Promise<readonly (KEZImage | undefined)[]>;
}

@Component({
  selector: 'app-multi-photo-form-field',
  templateUrl: './multi-photo-form-field.component.html',
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: var(--app-space-2);
    }
  `,
  imports: [CaptureButtonComponent, FieldErrorComponent, FieldLabelComponent, PhotoComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MultiPhotoFormFieldComponent extends FormFieldView<MultiPhotoFormField> {
  protected readonly photos = computed(() => this.formField().values);

  private readonly translate = inject(TranslateService);
  private readonly logger = inject(LoggingService);
  private readonly images = inject(ImageService);
  private readonly actionSheets = inject(ActionSheetPresenter);
  private readonly capture = injectCapture('PHOTO');

  private readonly sources: Readonly<Record<ImageSource, Source>> = {
    [ImageSource.Camera]: {
      label: 'CAMERA',
      failure: 'Camera photo creation aborted',
      acquire: async ({ allowEdit }) => [await this.images.getPhotoFromCamera(allowEdit)],
    },
    [ImageSource.DocumentScanner]: {
      label: 'DOCUMENTSCANNER',
      failure: 'Documentscanner photo creation aborted',
      acquire: async ({ allowEdit }) => [await this.images.getPhotoByDocumentScanner(allowEdit)],
    },
    [ImageSource.CameraRoll]: {
      label: 'GALLERY',
      failure: 'Gallery photo selection aborted',
      acquire: ({ allowEdit, room }) => this.images.getPhotosFromGallery(allowEdit, room),
    },
  };

  protected async photoRequested(): Promise<void> {
    if (this.isFormFinished()) return;
    await this.capture(async () => {
      const { sources } = this.formField();
      const [only] = sources;
      if (only && sources.length === 1) await this.acquire(only);
      else await this.askForSource(sources);
    });
  }

  protected deletePhoto(index: number): void {
    if (!this.isFormFinished()) this.formField().deleteImage(index);
  }

  private async askForSource(sources: readonly ImageSource[]): Promise<void> {
    let acquisition: Promise<void> | undefined;
    const button = async (source: ImageSource): Promise<ActionSheetButton> => ({
      text: await loadedText(this.translate, `${TEXTS}.${this.sources[source].label}`),
      // At once: a browser opens its camera only right after a tap.
      handler: () => {
        acquisition ??= this.acquire(source);
      },
    });
    await this.actionSheets.present({
      header: await loadedText(this.translate, `${TEXTS}.HEADER`),
      buttons: [
        ...(await Promise.all(sources.map(button))),
        { text: await loadedText(this.translate, `${TEXTS}.CANCEL`), role: 'cancel' },
      ],
    });
    await acquisition;
  }

  /** Who leaves the camera without a photo is told nothing. */
  private async acquire(name: ImageSource): Promise<void> {
    const field = this.formField();
    const source = this.sources[name];
    try {
      const images = await source.acquire(field);
      field.addImagesToControl(images.filter((image) => image !== undefined));
    } catch (error) {
      this.logger.log(NAME, source.failure, error);
    }
  }
}
