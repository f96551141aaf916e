/*
 * Lays out a screen's projected fields above a confirm button that sticks to the bottom while they
 * scroll. A tap first asks the screen's `isValid` and calls its `confirm`, without values, only if
 * that holds; the navigation event is then the screen's own business. The end of the button's text
 * key, 'LAST' or 'NEXT', follows `isLast`.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import type { RemoteActionStepComponent } from './remote-action-step.component';

/** The fields of a wizard's screen, and below them, where the thumb is, the button that confirms it. */
@Component({
  selector: 'app-step-form',
  template: `
    <div class="app-column app-form"><ng-content /></div>
    <div class="confirm">
      <ion-button expand="block" [disabled]="disabled()" (click)="step().isValid() && step().confirm()">
        {{ 'COMPONENT.TIME-CORRECTION.' + (step().isLast ? 'LAST' : 'NEXT') | translate }}
      </ion-button>
    </div>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      height: 100%;
      overflow-y: auto;
    }

    .confirm {
      position: sticky;
      bottom: 0;
      /* Above fields, which the toolkit lifts. */
      z-index: 3;
      box-sizing: border-box;
      width: 100%;
      max-width: var(--app-form-width);
      margin: auto auto 0;
      padding: var(--app-space-2) var(--app-space-3)
        calc(var(--app-space-3) + var(--ion-safe-area-bottom, 0px));
      background: var(--ion-background-color, #fff);
    }
  `,
  imports: [IonButton, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StepFormComponent {
  /**
   * The screen passes itself in, so its own overrides of `isValid` and `confirm` are what the
   * button calls.
   */
  readonly step = input.required<RemoteActionStepComponent>();
  /** While something is missing that the user sees anyway. */
  readonly disabled = input(false);
}
