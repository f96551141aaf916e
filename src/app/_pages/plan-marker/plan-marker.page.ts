import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { ModalController } from '@ionic/angular/modal-controller';
import { TranslatePipe } from '@ngx-translate/core';
import { CloseButtonComponent } from '../../_components/close-button/close-button.component';
import { PageHeader } from '../../_components/page-header/page-header.component';
import type { Pin } from '../../_model/pin';
import { ExtFilesService } from '../../_services/ext-files/ext-files.service';
import { PinSheetComponent } from './pin-sheet/pin-sheet.component';

/** With what the page closes as a modal; with `canceled` when the user has chosen none. */
export interface ChosenPin {
  pin: Pin;
}

/** A plan with its pins. As a modal it lets the user choose one of them. */
@Component({
  selector: 'app-plan-marker',
  templateUrl: './plan-marker.page.html',
  imports: [CloseButtonComponent, IonButtons, IonContent, PageHeader, PinSheetComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PlanMarkerPage {
  /** Of the plan, from the address. */
  readonly id = input<string>();
  /** Of the plan, when the page is opened as a modal. */
  readonly extFileId = input<number>();

  private readonly modalController = inject(ModalController);
  private readonly extFilesService = inject(ExtFilesService);

  protected readonly isModal = computed(() => this.extFileId() !== undefined);
  protected readonly plan = computed(() =>
    this.extFilesService.getExtFileById({
      kezId: this.extFileId() ?? Number(this.id()),
      objRef: 'kez/ExtFile',
    }),
  );
  protected readonly selectedPin = signal<Pin | undefined>(undefined);

  protected async choose(): Promise<void> {
    const pin = this.selectedPin();
    if (pin) await this.modalController.dismiss({ pin } satisfies ChosenPin);
  }
}
