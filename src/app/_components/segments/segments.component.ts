/*
 * Draws a toolbar of segment buttons and keeps the chosen one's `value` in a two-way model. A
 * change in the toolbar goes through `choose` to the parent's binding, and a value set by the
 * parent selects the button. Which view belongs to a value is up to the parent. A count of 0 is
 * shown as (0), since only undefined hides it.
 */
import { ChangeDetectionStrategy, Component, input, model } from '@angular/core';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonSegment } from '@ionic/angular/ion-segment';
import { IonSegmentButton } from '@ionic/angular/ion-segment-button';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe } from '@ngx-translate/core';
import { KezIcon } from '../kez-icon/kez-icon.component';

export interface Segment {
  /**
   * Identifies the segment in the model and in the tracking of the loop, so it must be unique
   * within the list.
   */
  value: string;
  label: string;
  /**
   * Set where `label` is a text key; otherwise the label is shown as it stands.
   */
  labelTranslate?: boolean;
  /** How many things there are to see. */
  count?: number;
  /**
   * Name for `kez-icon`; without it the button has just its text.
   */
  icon?: string;
}

/** Lets the user choose one of a few views: `<app-segments [segments]="…" [(value)]="shown" />` in an `ion-header`. */
@Component({
  selector: 'app-segments',
  template: `
    <ion-toolbar>
      <ion-segment [value]="value()" (ionChange)="choose($event.detail.value)">
        @for (segment of segments(); track segment.value) {
          <ion-segment-button [value]="segment.value">
            @if (segment.icon) {
              <kez-icon [name]="segment.icon" />
            }
            <ion-label>
              {{ segment.labelTranslate ? (segment.label | translate) : segment.label }}
              @if (segment.count !== undefined) {
                ({{ segment.count }})
              }
            </ion-label>
          </ion-segment-button>
        }
      </ion-segment>
    </ion-toolbar>
  `,
  styles: `
    ion-segment-button {
      min-width: 0;
      min-height: var(--app-touch-size);
      text-transform: none;
      letter-spacing: normal;
      /* Two of them share the width also in large type. */
      font-size: min(var(--app-text-small), 5.5vw);
    }
    ion-label {
      margin-block: var(--app-space-2);
      line-height: 1.25;
      white-space: normal;
      hyphens: auto;
      overflow-wrap: anywhere;
    }
  `,
  imports: [IonLabel, IonSegment, IonSegmentButton, IonToolbar, KezIcon, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SegmentsComponent {
  readonly segments = input.required<readonly Segment[]>();
  readonly value = model.required<string>();

  protected choose(value: unknown): void {
    // Ionic's event may carry a number or undefined, which the string model cannot take, so those
    // are dropped.
    if (typeof value === 'string') this.value.set(value);
  }
}
