import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { FormLabelPipe } from '../../../_util/form-label.pipe';
import { TextSizeDirective } from './text-size.directive';

/** Looks like an input and opens something in which the value is picked. */
@Component({
  selector: 'app-field-button',
  template: `
    <button type="button" [disabled]="disabled()" (click)="opened.emit()">
      <span class="texts">
        @if (label(); as text) {
          <span class="label" [class.app-error]="isInvalid()" [appTextSize]="labelSize()">
            {{ text | formLabel }}
          </span>
        }
        <span class="value" [class.app-muted]="!value()">{{ value() || placeholder() }}</span>
      </span>
      @if (icon(); as picture) {
        <ion-icon aria-hidden="true" [icon]="picture" />
      }
    </button>
  `,
  styleUrl: './field-button.component.css',
  imports: [FormLabelPipe, IonIcon, TextSizeDirective],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FieldButtonComponent {
  readonly label = input<string>();
  /** In pixels. */
  readonly labelSize = input<string>();
  /** Finished texts, like the placeholder. */
  readonly value = input<string>();
  readonly placeholder = input<string>();
  /** The picture itself. None where there is hardly room for the value. */
  readonly icon = input<string>();
  readonly disabled = input(false);
  readonly isInvalid = input(false);
  readonly opened = output();
}
