import { ChangeDetectionStrategy, Component, input } from '@angular/core';

/** One value of an object below its label. */
@Component({
  selector: 'app-detail-line',
  template: `
    <div class="label">{{ label() }}:</div>
    <ng-content />
  `,
  styles: `
    :host {
      display: block;
      padding: var(--app-space-2) var(--app-space-3);
      border-bottom: 1px solid var(--ion-color-light-shade);
    }
    .label {
      color: var(--ion-color-medium);
      font-size: var(--app-text-small);
      font-weight: 700;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DetailLineComponent {
  /** Finished text. */
  readonly label = input.required<string>();
}
