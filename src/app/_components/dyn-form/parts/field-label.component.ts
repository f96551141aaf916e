import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { FormLabelPipe } from '../../../_util/form-label.pipe';
import { TextSizeDirective } from './text-size.directive';

/** Stands above what has no label of its own, such as a group of options, or in an input's slot "label". */
@Component({
  selector: 'app-field-label',
  template: `
    @if (label(); as text) {
      <div [class.app-error]="isInvalid()" [appTextSize]="size()">{{ text | formLabel }}</div>
    }
  `,
  styles: ':host { display: block; }',
  imports: [FormLabelPipe, TextSizeDirective],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FieldLabelComponent {
  readonly label = input<string>();
  /** In pixels. */
  readonly size = input<string>();
  readonly isInvalid = input(false);
}
