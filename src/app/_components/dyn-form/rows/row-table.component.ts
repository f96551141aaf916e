/*
 * Derives from its inputs what the template needs to draw the table: the grid of the columns and
 * the rows that `drawStepwise` has let through so far. The grid depends on the column definitions
 * and the room for buttons alone, so a changed value in a row does not compute it again. The class
 * takes no row out of the list itself: `removed` hands the row to the parent, which owns the list.
 */
import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { TranslatePipe } from '@ngx-translate/core';
import { addIcons } from 'ionicons';
import { trashOutline } from 'ionicons/icons';
import { FormLabelPipe } from '../../../_util/form-label.pipe';
import type { ControlGroup } from '../../../_services/form-engine/controls/control-group';
import { drawStepwise } from '../draw-stepwise';
import { PLAIN_STYLE } from './cell-style';
import { CellStyleDirective } from './cell-style.directive';
import { gridOf, RowColumn } from './row-column';
import { RowComponent } from './row.component';

/** Rows with the same columns. It scrolls sideways when the screen is too narrow for it. */
@Component({
  selector: 'app-row-table',
  templateUrl: './row-table.component.html',
  styleUrl: './row-table.component.css',
  imports: [CellStyleDirective, FormLabelPipe, IonIcon, RowComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RowTableComponent {
  readonly columns = input.required<readonly RowColumn[]>();
  readonly rows = input.required<readonly ControlGroup[]>();
  /**
   * Required although it may be undefined, so a parent without a footer has to say so.
   */
  readonly footer = input.required<ControlGroup | undefined>();
  readonly caption = input<string>();
  readonly captionStyle = input(PLAIN_STYLE);
  readonly tableStyle = input(PLAIN_STYLE);
  readonly showValidationErrors = input(false);
  readonly isReadOnly = input(false);
  /** Keeps the room for the buttons, so that the columns stay where they are. */
  readonly hasRemovableRows = input(false);
  readonly canRemove = input(false);
  readonly removed = output<ControlGroup>();

  protected readonly drawn = drawStepwise(this.rows);
  /**
   * Two columns without a width, one for text and one for numbers, give `minmax(6rem, 1fr)
   * minmax(4rem, 1fr)`, followed by `var(--app-touch-size)` if rows are removable.
   */
  protected readonly grid = computed(() => gridOf(this.columns(), this.hasRemovableRows()));

  constructor() {
    addIcons({ trashOutline });
  }
}
