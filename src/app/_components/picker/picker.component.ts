import { ChangeDetectionStrategy, Component, inject, input, Signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { ModalController } from '@ionic/angular/modal-controller';
import { TranslatePipe } from '@ngx-translate/core';
import type { DataListItem } from '../../_model/data-list-item';
import { DataListComponent } from '../data-list/data-list.component';
import { PageHeader } from '../page-header/page-header.component';

/** A list with a search bar over the whole screen, from which one row is picked. Opened by `PickerService`. */
@Component({
  selector: 'app-picker',
  template: `
    <ion-header [pageTitle]="heading()">
      <ion-buttons slot="end">
        <ion-button (click)="close()">{{ 'COMMON.CANCEL' | translate }}</ion-button>
      </ion-buttons>
    </ion-header>
    <ion-content [scrollY]="false">
      <app-data-list search [items]="rows()()" [placeholder]="placeholder()" [onClick]="pick" />
    </ion-content>
  `,
  imports: [DataListComponent, IonButton, IonButtons, IonContent, PageHeader, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PickerComponent {
  readonly heading = input.required<string>();
  /** Followed while the picker is open. */
  readonly rows = input.required<Signal<readonly DataListItem[]>>();
  readonly placeholder = input<string>();

  private readonly modalController = inject(ModalController);

  protected readonly pick = async (id: unknown): Promise<void> => {
    await this.modalController.dismiss({ id }, 'confirm');
  };

  protected async close(): Promise<void> {
    await this.modalController.dismiss(undefined, 'cancel');
  }
}
