import { signal } from '@angular/core';
import { fixedColumns } from '../../../../_services/form-engine/column';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { toAmount } from '../../../../_util/functions/to-amount';
import { toText } from '../../../../_util/functions/values';
import type { CellView, RowAction, TableRules } from '../../rows/table-rules';
import type { OrderItemRowsFormField } from './order-item-rows-form-field';
import type { OrderItemActions } from './order-item-rows-view';

const TEXTS = 'COMPONENT.BILL-OF-QUANTITIES-FORM-FIELD';
const AMOUNT = 'amtbillingdlv';

/** The line in which the weight of goods is calculated, such as "12,5-0,3". */
export class FormulaRules implements TableRules {
  readonly columns = fixedColumns([['formular', 'words', '', 'left']]);
  readonly actions: readonly RowAction[];
  /** An input that was emptied must stay until it is left. */
  private readonly edited = signal<ControlGroup | undefined>(undefined);

  constructor(
    private readonly field: OrderItemRowsFormField,
    private readonly view: OrderItemActions,
  ) {
    this.actions = [
      {
        icon: 'trash-outline',
        name: `${view.looks.deletionTexts}.TITLE`,
        color: 'danger',
        run: (row) => void view.deleteFormular(row),
      },
    ];
  }

  kind(): CellView['kind'] {
    return 'words';
  }

  cell(row: ControlGroup): CellView {
    return this.isLocked(row)
      ? { kind: 'text', placeholder: this.view.text(`${TEXTS}.FORMULAR-LOCKED`) }
      : { kind: 'words', placeholder: this.view.text(`${TEXTS}.FORMULAR-PLACEHOLDER`) };
  }

  entered(row: ControlGroup): void {
    this.edited.set(row);
  }

  committed(row: ControlGroup): void {
    this.field.amounts.formularChanged(row, false);
  }

  /** What was scanned while the empty input had the focus stays. */
  left(row: ControlGroup): void {
    this.edited.set(undefined);
    if (!toText(row.valueAt('formular'))) return;
    this.field.amounts.formularChanged(row, true);
    void this.view.amtbillingdlvChanged(AMOUNT, row);
  }

  /** A typed amount and a formula exclude each other. */
  private isLocked(row: ControlGroup): boolean {
    const isTyped = !toText(row.valueAt('formular')) && Boolean(toAmount(row.valueAt(AMOUNT)));
    return isTyped && this.edited() !== row;
  }
}
