/*
 * Shows the plan files of the job at hand, as a page with a back button or as a modal with a close
 * button. isModal decides which and is handed on to the file list, whose selected event reaches
 * choose, which closes the modal with the pin.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { ModalController } from '@ionic/angular/modal-controller';
import { TranslatePipe } from '@ngx-translate/core';
import { CloseButtonComponent } from '../../_components/close-button/close-button.component';
import { ExtFilesComponent } from '../../_components/ext-files/ext-files.component';
import { PageHeader } from '../../_components/page-header/page-header.component';
import type { Pin } from '../../_model/pin';
import { ClientStateService } from '../../_services/client-state/client-state.service';
import type { ChosenPin } from '../../_model/chosen-pin';

/** The plans of the user's job. As a modal it lets the user choose a pin on one of them. */
@Component({
  selector: 'app-plan-marker-doc',
  template: `
    <ion-header [pageTitle]="'PAGE.PLAN-MARKER-DOC.TITLE' | translate" [withBack]="!isModal()">
      @if (isModal()) {
        <ion-buttons slot="start"><app-close-button /></ion-buttons>
      }
    </ion-header>
    <ion-content [scrollY]="false">
      <app-ext-files
        displayType="planmarker"
        [objId]="objId"
        [requestAsModal]="isModal()"
        (selected)="choose($event)"
      />
    </ion-content>
  `,
  imports: [CloseButtonComponent, ExtFilesComponent, IonButtons, IonContent, PageHeader, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PlanMarkerDocPage {
  /**
   * Boolean makes every non-empty string true, even the text 'false', so a caller has to pass a
   * real boolean or leave the input out.
   */
  readonly isModal = input(false, { transform: Boolean });

  private readonly modalController = inject(ModalController);
  /** Stays with this page, whatever the user works on meanwhile. */
  protected readonly objId = inject(ClientStateService).theState.value?.jobAtHand;

  /**
   * The opener receives the pin as the modal's data; satisfies makes the compiler check that the
   * object fits ChosenPin.
   */
  protected async choose(pin: Pin): Promise<void> {
    await this.modalController.dismiss({ pin } satisfies ChosenPin);
  }
}
