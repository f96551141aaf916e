import type { Column } from '../../../../_services/form-engine/column';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import type { CellView, TableRules } from '../../rows/table-rules';
import type { OrderItemRowsFormField } from './order-item-rows-form-field';
import type { OrderItemActions } from './order-item-rows-view';

const KINDS: ReadonlyMap<string, CellView['kind']> = new Map([
  ['selectreason', 'choice'],
  ['photo', 'photo'],
  ['posvaluereduction', 'digits'],
  ['text', 'words'],
  ['number', 'number'],
]);
const TEXT: CellView = { kind: 'text' };

/** The line that says what is wrong with the goods above it. */
export class ReclamationRules implements TableRules {
  readonly columns: readonly Column[];

  constructor(
    private readonly field: OrderItemRowsFormField,
    private readonly view: OrderItemActions,
  ) {
    this.columns = view.columnsOf(field.reclamationFieldMatrix);
  }

  kind({ type }: Column): CellView['kind'] {
    const kind = KINDS.get(type) ?? 'text';
    return kind === 'number' && !this.view.looks.takesNumbersBelow ? 'text' : kind;
  }

  cell(row: ControlGroup, column: Column): CellView {
    const { isRef, clearOnFocus } = this.field;
    const kind = this.kind(column);
    const value = row.valueAt(column.name);
    const isLocked = this.isLocked(row, column);
    switch (kind) {
      case 'choice': {
        const text = this.view.reasonForId(value);
        return isRef
          ? { kind: 'text', text }
          : { ...this.view.reasonChoice(), text: text || undefined, isLocked };
      }
      case 'photo':
        return isRef && !value ? TEXT : { ...this.view.photos.view(value), isLocked };
    }
    return isRef || kind === 'text' ? TEXT : { kind, isLocked, clearOnFocus };
  }

  tapped(row: ControlGroup, { name, type }: Column): void {
    if (type === 'photo') void this.view.photoTapped(name, row);
  }

  committed(row: ControlGroup, { name, type }: Column): void {
    if (type === 'selectreason') this.view.onReasonChange(name, row);
  }

  typed(row: ControlGroup, { type }: Column): void {
    if (type === 'posvaluereduction') this.field.amounts.posvaluereductionChanged(row);
  }

  private isLocked(row: ControlGroup, { type }: Column): boolean {
    const isSettled = this.view.looks.settlesComplaints && type !== 'posvaluereduction';
    return this.view.isSettled(row) || (isSettled && row.valueAt('checked') === true);
  }
}
