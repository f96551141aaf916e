import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import type { Column } from '../../../../_services/form-engine/column';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { toText } from '../../../../_util/functions/values';
import { FieldLabelComponent } from '../../parts/field-label.component';
import { ColumnRules } from '../../rows/column-rules';
import { RowsComponent } from '../../rows/rows.component';
import type { CellView } from '../../rows/table-rules';

/** A field whose rows are load carriers. */
export interface CargoField {
  readonly label: string | undefined;
  readonly labelSize: string | undefined;
  readonly showHeader: boolean;
  readonly columns: readonly Column[];
  /** The types of columns that take an amount. */
  readonly inputs: readonly string[];
  readonly clearOnFocus: boolean;
  readonly isRef: boolean;
}

class CargoRules extends ColumnRules {
  constructor({ columns, inputs, clearOnFocus, isRef }: CargoField) {
    const amount: CellView = { kind: 'number', clearOnFocus };
    super(columns, isRef ? {} : Object.fromEntries(inputs.map((type) => [type, amount])));
  }

  override cell(row: ControlGroup, column: Column): CellView {
    const cell = super.cell(row, column);
    return column.name === 'itemvalue' && cell.kind === 'text'
      ? { ...cell, text: toText(row.valueAt(column.name)).replace('.', ',') }
      : cell;
  }
}

@Component({
  selector: 'app-cargo-table',
  template: `
    <app-field-label [label]="field().label" [size]="field().labelSize" />
    <app-rows
      [rules]="rules()"
      [groups]="[{ rows: rows() }]"
      [hasHeadings]="field().showHeader"
      [isOpen]="isOpen()"
      [showValidationErrors]="showValidationErrors()"
    />
  `,
  imports: [FieldLabelComponent, RowsComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CargoTableComponent {
  readonly field = input.required<CargoField>();
  readonly rows = input.required<readonly ControlGroup[]>();
  readonly isOpen = input.required<boolean>();
  readonly showValidationErrors = input(false);

  protected readonly rules = computed(() => new CargoRules(this.field()));
}
