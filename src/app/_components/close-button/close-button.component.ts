import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { ModalController } from '@ionic/angular/modal-controller';
import { TranslatePipe } from '@ngx-translate/core';
import { addIcons } from 'ionicons';
import { close } from 'ionicons/icons';

/** How a task that was opened as a modal ended; its opener acts on `success` alone. */
export interface TaskResult {
  success?: boolean;
  canceled?: boolean;
}

/** Ends the task of a modal without a result. It stands in the header: `<ion-buttons slot="start">`. */
@Component({
  selector: 'app-close-button',
  template: `
    <ion-button [attr.aria-label]="'COMMON.CLOSE' | translate" (click)="cancel()">
      <ion-icon slot="icon-only" name="close" />
    </ion-button>
  `,
  imports: [IonButton, IonIcon, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CloseButtonComponent {
  private readonly modalController = inject(ModalController);

  constructor() {
    addIcons({ close });
  }

  protected async cancel(): Promise<void> {
    await this.modalController.dismiss({ canceled: true } satisfies TaskResult);
  }
}
