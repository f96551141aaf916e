/*
 * Shows what is known of one article: its text as markup, its images and, if allowed, a button
 * that starts taking photos. Text and image addresses are computed from the row, so both follow
 * when another row is bound. Each address runs through a pipe that gives nothing while the image
 * loads, which shows a spinner, then either a source or the word "error", which shows a message in
 * its place.
 */
import { AsyncPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { PopoverController } from '@ionic/angular/popover-controller';
import { TranslatePipe } from '@ngx-translate/core';
import { AppParameterService } from '../../../_services/app-parameter/app-parameter.service';
import { CommunicationService } from '../../../_services/communication/communication.service';
import { MaterialInfoService, MaterialRow } from '../../../_services/materials/material-info.service';
import { MarkupDirective } from '../../../_util/markup.directive';
import { SecureImagePipe } from '../../../_util/secure-image.pipe';
import { CaptureButtonComponent } from '../parts/capture-button.component';

/** What the catalogue tells of the article in a row. Opened by `MaterialInfoPopover`. */
@Component({
  selector: 'app-material-info',
  template: `
    <div [appMarkup]="html() || (NO_TEXT | translate)"></div>
    @for (address of addresses(); track address) {
      @let image = address | secureImage | async;
      @if (!image) {
        <ion-spinner />
      } @else if (image === 'error') {
        <p class="app-muted">{{ 'COMPONENT.POPOVER.MATERIALINFO.IMAGE_NOT_LOADED' | translate }}</p>
      } @else {
        <img alt="" [src]="image" [style.width.px]="imageWidth" />
      }
    }
    @if (canTakePhotos()) {
      <app-capture-button
        icon="camera"
        [name]="'COMPONENT.PHOTO.TAKE' | translate"
        (tapped)="startMatInfoPhotoDocu()"
      />
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: var(--app-space-3);
      max-height: 80vh;
      padding: var(--app-space-3);
      overflow: auto;
      overflow-wrap: break-word;
    }

    img {
      max-width: 100%;
      border-radius: var(--app-field-radius);
    }
  `,
  imports: [AsyncPipe, CaptureButtonComponent, IonSpinner, MarkupDirective, SecureImagePipe, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MaterialInfoComponent {
  readonly row = input.required<MaterialRow>();
  /**
   * Governs the button alone; whether images are listed is asked of the service separately, so
   * either can appear without the other.
   */
  readonly canTakePhotos = input.required<boolean>();

  protected readonly NO_TEXT = 'COMPONENT.MATERIAL-FORM-FIELDS.ADD-INFO-TEXT-HTML.NOT-AVAILABLE';
  private readonly info = inject(MaterialInfoService);
  private readonly communication = inject(CommunicationService);
  private readonly popovers = inject(PopoverController);
  /**
   * Read once, when the component is made. Without loaded parameters it is undefined, which sets
   * no width, and the style's maximum of 100% is the limit that remains.
   */
  protected readonly imageWidth = inject(AppParameterService).appParameters$.value?.getNumberParameter(
    'kezmc.article-images.width',
  );

  protected readonly html = computed(() => this.info.getMatInfoHTML(this.row(), ''));
  /**
   * An id such as 7 becomes the server's URI followed by "image/7", so that URI has to end with a
   * slash. With images switched off the list is empty and the links are not even asked for.
   */
  protected readonly addresses = computed(() =>
    this.info.showMatInfoArticleImages()
      ? this.info
          .getArticleImageLinks(this.row())
          .map((id) => `${this.communication.getServerURI()}image/${id}`)
      : [],
  );

  protected async startMatInfoPhotoDocu(): Promise<void> {
    // The popover has to be gone before the photos begin, so this is awaited first. The row's
    // input can still be read afterwards.
    await this.popovers.dismiss();
    await this.info.startMatInfoPhotoDocu(this.row());
  }
}
