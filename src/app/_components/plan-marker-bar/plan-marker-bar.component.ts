/*
 * Shows either the name of the chosen pin or a button that opens the plan page as a modal. The pin
 * that comes back is written into the pin model, which switches the template over and tells the
 * parent as well. Once there is a pin the button is gone, so only the parent can clear or replace
 * it.
 */
import { ChangeDetectionStrategy, Component, inject, input, model } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { TranslatePipe } from '@ngx-translate/core';
import { addIcons } from 'ionicons';
import { locationOutline } from 'ionicons/icons';
import type { Pin } from '../../_model/pin';
import type { ChosenPin } from '../../_model/chosen-pin';
import { BlockingModalService } from '../../_services/blocking-modal/blocking-modal.service';
import { TextBarComponent } from '../text-bar/text-bar.component';

/**
 * Names the point on a plan that something is reported for. While there is none, a tap lets the user choose one. It
 * stands inside the page's `ion-header`.
 */
@Component({
  selector: 'app-plan-marker-bar',
  template: `
    @if (pin(); as pin) {
      <app-text-bar [start]="texts() + '.AVAILABLE' | translate" [end]="pin.name ?? ''" />
    } @else {
      <app-text-bar>
        <button type="button" (click)="startPlanmarker()">
          {{ texts() + '.NOTAVAILABLE' | translate }}
          <ion-icon aria-hidden="true" name="location-outline" />
        </button>
      </app-text-bar>
    }
  `,
  styles: `
    button {
      display: flex;
      flex: 1;
      align-items: center;
      justify-content: space-between;
      gap: var(--app-space-2);
      min-width: 0;
      min-height: var(--app-touch-size);
      padding: 0;
      border: 0;
      background: none;
      color: inherit;
      font: inherit;
      text-align: start;
    }
    ion-icon {
      flex-shrink: 0;
      font-size: 24px;
    }
  `,
  imports: [IonIcon, TextBarComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PlanMarkerBarComponent {
  readonly pin = model<Pin>();
  /** The key above those of its two texts. */
  readonly texts = input.required<string>();

  private readonly modals = inject(BlockingModalService);

  constructor() {
    // The icon has to be registered before the template can show it by its name,
    // "location-outline".
    addIcons({ locationOutline });
  }

  protected async startPlanmarker(): Promise<void> {
    // Imported on the tap, so the plan page is not loaded merely because this bar is on screen.
    const { PlanMarkerDocPage } = await import('../../_pages/plan-marker-doc/plan-marker-doc.page');
    const { data } = await this.modals.ask<Partial<ChosenPin>>(PlanMarkerDocPage, { isModal: true });
    // Closing the page without a pin leaves the model as it was, and the button stays.
    if (data?.pin) this.pin.set(data.pin);
  }
}
