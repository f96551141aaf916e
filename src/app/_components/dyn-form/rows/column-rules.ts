import type { Column } from '../../../_services/form-engine/column';
import type { ControlGroup } from '../../../_services/form-engine/controls/control-group';
import type { CellView, RowAction, TableRules } from './table-rules';

/** What the cells of a type of column show, and do beside that. */
export interface ColumnCells extends CellView {
  /** In place of the rest, where it depends on the row. */
  view?(row: ControlGroup, column: Column): CellView;
  tapped?(row: ControlGroup, column: Column, event: Event): void;
  committed?(row: ControlGroup, column: Column): void;
}

const TEXT: ColumnCells = { kind: 'text' };

/** The rules of a table whose cells are as the type of their column says. */
export class ColumnRules implements TableRules {
  private readonly cells: ReadonlyMap<string, ColumnCells>;

  /**
   * @param cells by the types of columns
   * @param others of all other types; they show their value as text unless this says otherwise
   */
  constructor(
    readonly columns: readonly Column[],
    cells: Readonly<Record<string, ColumnCells>> = {},
    readonly actions: readonly RowAction[] = [],
    private readonly others = TEXT,
  ) {
    this.cells = new Map(Object.entries(cells));
  }

  kind(column: Column): CellView['kind'] {
    return this.cellsOf(column).kind;
  }

  cell(row: ControlGroup, column: Column): CellView {
    const cells = this.cellsOf(column);
    return cells.view?.(row, column) ?? cells;
  }

  tapped(row: ControlGroup, column: Column, event: Event): void {
    this.cellsOf(column).tapped?.(row, column, event);
  }

  committed(row: ControlGroup, column: Column): void {
    this.cellsOf(column).committed?.(row, column);
  }

  private cellsOf({ type }: Column): ColumnCells {
    return this.cells.get(type) ?? this.others;
  }
}
