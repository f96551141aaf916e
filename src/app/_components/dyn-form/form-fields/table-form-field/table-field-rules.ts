/*
 * Translates the definition of a table field into what the generic table asks: columns, kinds,
 * cells and styles. A column carries its index, by which each method finds the definition again,
 * and the row decides whether the content or the footer part of it counts. Nothing is cached
 * besides the columns, so the rules have to be made anew for another field or mode.
 */
import type { Column } from '../../../../_services/form-engine/column';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import type { CellStyle } from '../../rows/cell-style';
import type { CellView, RowAction, TableRules } from '../../rows/table-rules';
import type { TableCellDefinition } from './table-definition';
import type { TableFormField } from './table-form-field';

/** The cells of a table as its definition describes them, those of the footer included. */
export class TableFieldRules implements TableRules {
  readonly columns: readonly Column[];

  constructor(
    private readonly field: TableFormField,
    readonly actions: readonly RowAction[],
    private readonly isPreview: boolean,
  ) {
    // The index must stay the position in `field.columns`; a list that was filtered or sorted here
    // would give cells the definition of another column.
    this.columns = field.columns.map(({ name, heading, width, content }, index) => ({
      index,
      name,
      source: name,
      type: content.type ?? '',
      label: heading ?? '',
      alignment: content.style.align,
      required: content.required,
      width,
    }));
  }

  /**
   * Speaks for the column as a whole, while `cell` speaks for one row. A formula cell itself is
   * shown as text, since it has no kind of its own.
   */
  kind({ index }: Column): CellView['kind'] {
    const { kind = 'text', type } = this.field.columns[index]?.content ?? {};
    // What is calculated grows while the user types.
    return type === 'formular' ? 'number' : kind;
  }

  cell(row: ControlGroup, column: Column): CellView {
    const cell = this.definition(column, row);
    if (!cell) return { kind: 'text' };
    const { kind = 'text', problem, unit, placeholder = '', helperText: note, clearOnFocus } = cell;
    // The summary leaves out the problem text, so the value of the cell is shown instead.
    if (this.isPreview) return { kind: 'text', unit, placeholder, note };
    return { kind, text: problem, unit, placeholder, note, clearOnFocus, keepsText: true };
  }

  look(row: ControlGroup): 'sum' | '' {
    return row === this.field.footerGroup ? 'sum' : '';
  }

  style(column: Column, row?: ControlGroup): CellStyle | undefined {
    // No row means the heading of the column.
    return row ? this.definition(column, row)?.style : this.field.columns[column.index]?.headingStyle;
  }

  private definition({ index }: Column, row: ControlGroup): TableCellDefinition | undefined {
    const column = this.field.columns[index];
    return row === this.field.footerGroup ? column?.footer : column?.content;
  }
}
