import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { FormLabelPipe } from '../../../_util/form-label.pipe';

/** Looks like an input and opens something in which the value is picked. */
@Component({
  selector: 'app-field-button',
  template: `
    <button type="button" [disabled]="disabled()" (click)="opened.emit()">
      <span class="texts">
        @if (label(); as text) {
          <span class="label" [class.app-error]="isInvalid()" [style.font-size.px]="labelSize()">
            {{ text | formLabel }}
          </span>
        }
        <span class="value" [class.app-muted]="!value()">{{ value() || placeholder() }}</span>
      </span>
      <ion-icon aria-hidden="true" [icon]="icon()" />
    </button>
  `,
  styleUrl: './field-button.component.css',
  imports: [FormLabelPipe, IonIcon],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FieldButtonComponent {
  readonly label = input<string>();
  /** In pixels. */
  readonly labelSize = input<string>();
  /** Finished texts, like the placeholder. */
  readonly value = input<string>();
  readonly placeholder = input<string>();
  /** The picture itself. */
  readonly icon = input.required<string>();
  readonly disabled = input(false);
  readonly isInvalid = input(false);
  readonly opened = output();
}
