/*
 * Renders a paragraph in the error style, with the role of an alert, while `isShown` is true. With
 * a label, that label comes first and `VALIDATOR._ISREQUIRED` continues the sentence; when the
 * label is absent or empty, `VALIDATOR.ISREQUIRED` stands alone.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { FormLabelPipe } from '../../../_util/form-label.pipe';

/** Says below a field that it needs an answer. */
@Component({
  selector: 'app-field-error',
  template: `
    @if (isShown()) {
      <p class="app-error" role="alert">
        @if (label(); as name) {
          {{ name | formLabel }} {{ 'VALIDATOR._ISREQUIRED' | translate }}
        } @else {
          {{ 'VALIDATOR.ISREQUIRED' | translate }}
        }
      </p>
    }
  `,
  styles: `
    :host {
      display: contents;
    }

    p {
      margin: var(--app-space-1) var(--app-space-3) 0;
      font-size: var(--app-text-small);
    }
  `,
  imports: [FormLabelPipe, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FieldErrorComponent {
  readonly isShown = input.required<boolean>();
  readonly label = input<string>();
}
