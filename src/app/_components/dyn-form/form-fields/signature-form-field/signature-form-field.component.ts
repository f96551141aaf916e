/*
 * Lets the user give, see and delete a signature. A request goes through the capture wrapper to
 * the signature service, and its result goes into the field's controls. The picture then follows
 * from the field's path, which the resource watches, so nothing here sets it by hand. A finished
 * form lets neither signing nor deleting through.
 */
import { ChangeDetectionStrategy, Component, computed, inject, resource } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { ErrorService } from '../../../../_services/error-handler/error.service';
import { FileManagerService } from '../../../../_services/file-manager/file-manager.service';
import { LoggingService } from '../../../../_services/logging/logging.service';
import { SignatureService } from '../../../../_services/signature/signature.service';
import { loadedText } from '../../../../_services/texts/texts';
import { messageOf } from '../../../../_util/functions/error-details';
import { FormFieldView } from '../../form-field-view';
import { CaptureButtonComponent } from '../../parts/capture-button.component';
import { FieldErrorComponent } from '../../parts/field-error.component';
import { FieldLabelComponent } from '../../parts/field-label.component';
import { injectCapture } from '../../parts/inject-capture';
import { RemovableImageComponent } from '../../parts/removable-image.component';
import { SignatureFormField } from './signature-form-field';

const NAME = 'SignatureFormFieldComponent';

@Component({
  selector: 'app-signature-form-field',
  templateUrl: './signature-form-field.component.html',
  styleUrl: './signature-form-field.component.css',
  imports: [
    CaptureButtonComponent,
    FieldErrorComponent,
    FieldLabelComponent,
    RemovableImageComponent,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SignatureFormFieldComponent extends FormFieldView<SignatureFormField> {
  protected override readonly control = computed(() => this.formField().control);
  /**
   * Without a path, params is undefined and the loader does not run, so there is no picture to
   * show; a new path loads the new file.
   */
  protected readonly image = resource({
    params: () => this.formField().path,
    loader: ({ params }) => this.loadImage(params),
  });

  private readonly translate = inject(TranslateService);
  private readonly logger = inject(LoggingService);
  private readonly signatures = inject(SignatureService);
  private readonly files = inject(FileManagerService);
  private readonly errorService = inject(ErrorService);
  private readonly capture = injectCapture('SIGNATURE');

  protected async signatureRequested(): Promise<void> {
    if (this.isFormFinished()) return;
    // Kept from before the wait, so that the result goes to the field for which it was asked.
    const field = this.formField();
    await this.capture(async () => {
      const key = field.noteTranslationKey;
      const result = await this.signatures.requestSignature(
        key ? await loadedText(this.translate, key) : field.note,
        field.orientation,
        field.feedbackMatrix,
        field.closeOnFeedback,
        field.feedbackDescriptionText,
      );
      // No result, as when nobody signed, leaves the earlier signature and feedback as they are.
      if (result) field.sign(result);
    });
  }

  protected async deleteSignature(): Promise<void> {
    if (!this.isFormFinished()) await this.formField().deleteImage();
  }

  /** The file holds the picture as text. */
  private async loadImage(path: string): Promise<string | undefined> {
    // A failure is logged and shown to the user, and then becomes undefined: the resource ends
    // without a picture instead of in an error state.
    try {
      return `data:image/png;base64,${await this.files.getFile(path)}`;
    } catch (error) {
      const text = await loadedText(this.translate, 'COMPONENT.SIGNATURE.ERRORS.LOAD');
      this.logger.error(NAME, text, messageOf(error));
      await this.errorService.showWarningAlert(text, error);
      return undefined;
    }
  }
}
