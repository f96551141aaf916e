import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { KezIcon } from '../../kez-icon/kez-icon.component';

/** Large enough for gloves: it starts the camera, or lets somebody sign. */
@Component({
  selector: 'app-capture-button',
  template: `
    <button type="button" [attr.aria-label]="name()" [disabled]="disabled()" (click)="tapped.emit()">
      <kez-icon [name]="icon()" [color]="isInvalid() ? 'danger' : 'primary'" size="x-large" />
    </button>
  `,
  styles: `
    button {
      display: flex;
      align-items: center;
      justify-content: center;
      width: 100%;
      min-height: 96px;
      border: 1px solid var(--ion-color-medium);
      border-radius: var(--app-field-radius);
      background: var(--ion-background-color, #fff);
    }

    button:disabled {
      opacity: 0.5;
    }
  `,
  imports: [KezIcon],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CaptureButtonComponent {
  /** What it does, for those who do not see the icon. */
  readonly name = input.required<string>();
  readonly icon = input.required<string>();
  readonly disabled = input(false);
  readonly isInvalid = input(false);
  readonly tapped = output();
}
