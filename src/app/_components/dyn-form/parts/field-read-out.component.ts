import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { FormLabelPipe } from '../../../_util/form-label.pipe';
import { TextSizeDirective } from './text-size.directive';

/** Label and value of a field in the summary. The value is the element's content. */
@Component({
  selector: 'app-field-read-out',
  template: `
    <div class="label" [appTextSize]="labelSize()">{{ label() | formLabel }}</div>
    <div class="value"><ng-content /></div>
  `,
  styles: `
    .label {
      color: var(--ion-color-medium);
      font-size: var(--app-text-small);
    }

    .value {
      overflow-wrap: anywhere;
      white-space: pre-wrap;
    }
  `,
  imports: [FormLabelPipe, TextSizeDirective],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FieldReadOutComponent {
  readonly label = input<string>();
  /** In pixels. */
  readonly labelSize = input<string>();
}
