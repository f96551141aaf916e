import type { Column } from '../../../_services/form-engine/column';
import type { ControlGroup } from '../../../_services/form-engine/controls/control-group';
import type { CellView, RowAction, TableRules } from './table-rules';

const TEXT: CellView = { kind: 'text' };

/** The rules of a table whose cells depend on nothing but the type of their column. */
export class ColumnRules implements TableRules {
  private readonly cells: ReadonlyMap<string, CellView>;

  /** @param cells by the types of columns; all others show their value as text */
  constructor(
    readonly columns: readonly Column[],
    cells: Readonly<Record<string, CellView>> = {},
    readonly actions: readonly RowAction[] = [],
  ) {
    this.cells = new Map(Object.entries(cells));
  }

  kind({ type }: Column): CellView['kind'] {
    return this.cells.get(type)?.kind ?? 'text';
  }

  cell(_row: ControlGroup, { type }: Column): CellView {
    return this.cells.get(type) ?? TEXT;
  }
}
