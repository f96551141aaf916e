/*
 * Shows load carriers as a table under the label of their field, with number cells in the columns
 * that take an amount. The component derives its CargoRules from the field of the current view and
 * hands them to the shared table along with the rows, so the rules decide how a cell looks.
 * Without a value for the rows input, the field's own rows appear.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import type { Column } from '../../../../_services/form-engine/column';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import type { RowsFormField } from '../../../../_services/form-engine/rows-form-field';
import { toText } from '../../../../_util/functions/values';
import type { ViewOf } from '../../form-field-view';
import { FieldLabelComponent } from '../../parts/field-label.component';
import { ColumnRules } from '../../rows/column-rules';
import { RowsComponent } from '../../rows/rows.component';
import type { CellView } from '../../rows/table-rules';

/** A field whose rows are load carriers. */
interface CargoField extends Pick<RowsFormField, 'label' | 'labelSize' | 'rows' | 'clearOnFocus' | 'isRef'> {
  readonly showHeader: boolean;
  readonly columns: readonly Column[];
  /** The types of columns that take an amount. */
  readonly inputs: readonly string[];
}

class CargoRules extends ColumnRules {
  constructor({ columns, inputs, clearOnFocus, isRef }: CargoField) {
    const amount: CellView = { kind: 'number', clearOnFocus };
    // With isRef set, no type is mapped to a number cell, so whatever inputs lists has no effect
    // here.
    super(columns, isRef ? {} : Object.fromEntries(inputs.map((type) => [type, amount])));
  }

  override cell(row: ControlGroup, column: Column): CellView {
    const cell = super.cell(row, column);
    // Only a text cell gets the decimal comma: 12.5 is shown as 12,5. The copy changes the
    // displayed text alone, and the control keeps its value with the point.
    return column.name === 'itemvalue' && cell.kind === 'text'
      ? { ...cell, text: toText(row.valueAt(column.name)).replace('.', ',') }
      : cell;
  }
}

@Component({
  selector: 'app-cargo-table',
  template: `
    @let field = view().formField();
    <app-field-label [label]="field.label" [size]="field.labelSize" />
    <app-rows
      [rules]="rules()"
      [groups]="[{ rows: rows() ?? field.rows }]"
      [hasHeadings]="field.showHeader"
      [isOpen]="view().isOpen()"
      [showValidationErrors]="view().showValidationErrors()"
    />
  `,
  imports: [FieldLabelComponent, RowsComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CargoTableComponent {
  readonly view = input.required<ViewOf<CargoField>>();
  /** Those to show, if not all. */
  readonly rows = input<readonly ControlGroup[]>();

  /**
   * Depends on the field alone, so another selection in the rows input leaves the rules as they
   * are.
   */
  protected readonly rules = computed(() => new CargoRules(this.view().formField()));
}
