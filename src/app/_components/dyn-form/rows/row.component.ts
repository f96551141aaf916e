import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import type { ControlGroup } from '../../../_services/form-engine/controls/control-group';
import { CellStyleDirective } from './cell-style.directive';
import { CellComponent } from './cell.component';
import type { RowColumn } from './row-column';

/** A component of its own, so that a key typed in one row leaves the others alone. What else it holds comes last. */
@Component({
  selector: 'app-row',
  template: `
    @for (column of columns(); track column) {
      @let cell = column[part()];
      <app-cell
        role="cell"
        [appCellStyle]="cell.style"
        [name]="column.name"
        [heading]="column.heading"
        [group]="group()"
        [cell]="cell"
        [showValidationErrors]="showValidationErrors()"
        [isReadOnly]="isReadOnly()"
      />
    }
    <ng-content />
  `,
  styleUrl: './row.component.css',
  imports: [CellComponent, CellStyleDirective],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { role: 'row' },
})
export class RowComponent {
  readonly columns = input.required<readonly RowColumn[]>();
  readonly group = input.required<ControlGroup>();
  readonly part = input<'content' | 'footer'>('content');
  readonly showValidationErrors = input(false);
  readonly isReadOnly = input(false);
}
