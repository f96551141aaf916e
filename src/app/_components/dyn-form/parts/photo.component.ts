/*
 * Turns a form value into an address that an image element can show, with a spinner while that is
 * loading. Both a failed lookup and an image that the browser cannot load end in `tellOfMissing`,
 * which switches to the placeholder and informs the parent. Removal is just passed on: the parent
 * has to change the value.
 */
import { ChangeDetectionStrategy, Component, inject, input, output, resource, signal } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { ImageService } from '../../../_services/image/image.service';
import { LoggingService } from '../../../_services/logging/logging.service';
import { RemovableImageComponent } from './removable-image.component';

/** A photo by its value in a form. */
@Component({
  selector: 'app-photo',
  template: `
    @if (address.isLoading()) {
      <ion-spinner />
    } @else {
      <app-removable-image
        question="COMPONENT.PHOTO.DELETE"
        [src]="isMissing() ? undefined : address.value()"
        [name]="name()"
        [canRemove]="canRemove()"
        (removed)="removed.emit()"
        (failed)="tellOfMissing()"
      />
    }
  `,
  styles: `
    :host {
      display: block;
      text-align: center;
    }
  `,
  imports: [IonSpinner, RemovableImageComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PhotoComponent {
  readonly value = input.required<string>();
  readonly name = input<string>();
  readonly canRemove = input(false);
  readonly removed = output();
  /** Its file is gone, as is usual some time after the form was sent. */
  readonly missing = output();

  private readonly images = inject(ImageService);
  private readonly logger = inject(LoggingService);
  protected readonly isMissing = signal(false);
  /**
   * Loads again whenever `value` changes. A failure is caught and becomes an absent address, so
   * the resource does not end in its error state.
   */
  protected readonly address = resource({
    params: () => this.value(),
    loader: async ({ params }) => {
      try {
        const address = await this.images.getDisplayableSrcFromFormValue(params);
        if (!address) this.tellOfMissing();
        return address;
      } catch (error) {
        this.tellOfMissing(error);
        return undefined;
      }
    },
  });

  protected tellOfMissing(error?: unknown): void {
    // The log gets at most the first 100 characters, however long the value is.
    this.logger.warn('PhotoComponent', '- there is no photo', this.value().slice(0, 100), error);
    this.isMissing.set(true);
    this.missing.emit();
  }
}
