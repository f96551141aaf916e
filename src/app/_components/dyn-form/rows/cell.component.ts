import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ClearOnFocusDirective } from '../../../_util/clear-on-focus.directive';
import { FormLabelPipe } from '../../../_util/form-label.pipe';
import { toText } from '../../../_util/functions/values';
import { Control } from '../../../_services/form-engine/controls/control';
import type { ControlGroup } from '../../../_services/form-engine/controls/control-group';
import { ControlValueDirective } from '../control-value.directive';
import type { Cell } from './row-column';

/** A value of a row, with an input of the browser where it can be changed: the toolkit's are too slow for hundreds. */
@Component({
  selector: 'app-cell',
  templateUrl: './cell.component.html',
  styleUrl: './cell.component.css',
  imports: [ClearOnFocusDirective, ControlValueDirective, FormLabelPipe, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CellComponent {
  readonly name = input.required<string>();
  readonly group = input.required<ControlGroup>();
  readonly cell = input.required<Cell>();
  /** For those who do not see the column above it. */
  readonly heading = input<string>();
  readonly showValidationErrors = input(false);
  readonly isReadOnly = input(false);

  protected readonly control = computed(() => {
    const control = this.group().get(this.name());
    return control instanceof Control ? control : undefined;
  });
  protected readonly text = computed(() => toText(this.control()?.value));
  protected readonly isInvalid = computed(
    () => this.showValidationErrors() && this.control()?.valid() === false,
  );
  protected readonly isLocked = computed(() => this.isReadOnly() || this.control()?.disabled === true);
}
