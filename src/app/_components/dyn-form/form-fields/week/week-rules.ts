import { Column, fixedColumn } from '../../../../_services/form-engine/column';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import type { CellView, TableRules } from '../../rows/table-rules';

/** What a field says of its week. It only reads; the table follows what it reads. One object for each field. */
export interface WeekRules {
  /** One below the other in each day. */
  readonly blocks: readonly WeekBlock[];
  /** Below the name of each row. */
  readonly rowBlocks: readonly WeekBlock[];
  nameOf(row: ControlGroup): string;
}

/** What the definition calls one cell field: several inputs may belong to it. */
export interface WeekBlock {
  readonly lines: readonly WeekLine[];
  /** In pixels, of empty space. */
  readonly height?: number;
}

export interface WeekLine {
  readonly parts: readonly WeekPart[];
  isShown?(day: ControlGroup): boolean;
}

/** An input with its texts. */
export interface WeekPart {
  readonly column: Column;
  readonly rules: TableRules;
  /** Above it. */
  readonly caption?: string | undefined;
  /** Stands as the definition has it, without a translation. */
  readonly isCaptionAsWritten?: boolean;
  /** Beside a box, which is ticked by a tap on it, too. */
  readonly text?: string | undefined;
  /** Behind that text. All other cells say theirs. */
  readonly unit?: string | undefined;
}

export function columnOf(name: string, label: string): Column {
  return fixedColumn([name, '', label, 'left']);
}

/**
 * The rules of a single cell.
 * @param cell not `problem`, since the day says below what it lacks
 */
export function cellRules(
  cell: CellView | ((group: ControlGroup, column: Column) => CellView),
  handlers: Pick<TableRules, 'tapped' | 'committed'> = {},
): TableRules {
  const view = typeof cell === 'function' ? cell : () => cell;
  return {
    columns: [],
    kind: () => 'text',
    cell: (group, column) => ({ ...view(group, column), problem: '' }),
    ...handlers,
  };
}
