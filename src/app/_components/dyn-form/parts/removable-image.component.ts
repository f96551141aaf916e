/*
 * Shows an image, or an icon when there is no address, and optionally a button for removal. A tap
 * on the button asks the user first, and `removed` is emitted from the confirm handler. The
 * component changes nothing itself: the parent reacts to `removed` and `failed` and passes a new
 * `src`.
 */
import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import type { SafeUrl } from '@angular/platform-browser';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { addIcons } from 'ionicons';
import { imageOutline, trash } from 'ionicons/icons';
import { AlertService } from '../../../_services/alert/alert.service';
import { FormLabelPipe } from '../../../_util/form-label.pipe';
import { askToRemove } from './ask-to-remove';

/** An image of a field, and beside it the button that takes it out once the user has confirmed that. */
@Component({
  selector: 'app-removable-image',
  template: `
    @if (src(); as address) {
      <img decoding="async" [src]="address" [alt]="(name() | formLabel) ?? ''" (error)="failed.emit()" />
    } @else {
      <ion-icon class="gone" name="image-outline" />
    }
    @if (canRemove()) {
      <ion-button
        fill="clear"
        color="danger"
        [attr.aria-label]="question() + '.TITLE' | translate"
        (click)="ask()"
      >
        <ion-icon slot="icon-only" name="trash" />
      </ion-button>
    }
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      justify-content: center;
      gap: var(--app-space-2);
    }

    img {
      min-width: 0;
      max-width: 70%;
      height: var(--image-height, auto);
      background: var(--image-background, none);
      border-radius: var(--app-field-radius);
      object-fit: contain;
    }

    .gone {
      color: var(--ion-color-medium);
      font-size: 48px;
    }
  `,
  imports: [FormLabelPipe, IonButton, IonIcon, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RemovableImageComponent {
  /** Absent for an image that is gone. */
  readonly src = input.required<string | SafeUrl | undefined>();
  /**
   * Becomes the alternative text; without a name that is an empty text, which marks the image as
   * decorative.
   */
  readonly name = input<string>();
  /** Where the texts "TITLE" and "MESSAGE" of the question stand. */
  readonly question = input.required<string>();
  /**
   * Off unless the parent asks for it, so an image is shown without the button by default.
   */
  readonly canRemove = input(false);
  readonly removed = output();
  /** There is no such image. */
  readonly failed = output();

  private readonly translate = inject(TranslateService);
  private readonly alertService = inject(AlertService);

  constructor() {
    // The template refers to icons by name, so they must be registered before it is rendered:
    // `imageOutline` is found there as `image-outline`.
    addIcons({ imageOutline, trash });
  }

  protected ask(): Promise<void> {
    // The arrow function delays the emit until the alert calls it; the question's key is read at
    // the moment of the tap.
    return askToRemove(this.alertService, this.translate, this.question(), () => this.removed.emit());
  }
}
