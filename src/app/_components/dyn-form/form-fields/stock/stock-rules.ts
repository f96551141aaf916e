/*
 * Decides how the cells of a stock table look and what a tap on them does. The type of a column
 * gives its kind, the kind and the state of the row give the cell, and a tap asks for that same
 * cell again before it acts. Subclasses supply the map of kinds; the view supplies the article
 * popover and whether the field is open.
 */
import type { Column } from '../../../../_services/form-engine/column';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { checkByTap, lookOfRow } from '../../rows/checked-rows';
import type { MaterialInfoPopover } from '../../rows/material-info-popover';
import type { CellView, TableRules } from '../../rows/table-rules';
import type { StockRowsFormField } from './stock-rows-form-field';

/** What the rules ask the view that shows their table. */
export interface StockView {
  readonly articles: MaterialInfoPopover;
  isOpen(): boolean;
  wasLastScannedItem(row: ControlGroup): boolean;
}

/** Rows of goods in the vehicle. Values of another form are texts, but for boxes and switches. */
export abstract class StockRules<F extends StockRowsFormField> implements TableRules {
  readonly columns: readonly Column[];
  /** By the types of columns; all others are text. */
  protected abstract readonly kinds: Readonly<Record<string, CellView['kind']>>;

  constructor(
    protected readonly field: F,
    protected readonly view: StockView,
  ) {
    this.columns = field.columns;
  }

  kind({ type }: Column): CellView['kind'] {
    // Own properties only: a column type such as "constructor" would otherwise find something
    // inherited from Object.
    const kind = Object.hasOwn(this.kinds, type) ? this.kinds[type] : undefined;
    return !kind || (this.field.isRef && kind !== 'check' && kind !== 'toggle') ? 'text' : kind;
  }

  cell(row: ControlGroup, column: Column): CellView {
    const kind = this.kind(column);
    if (kind === 'info') return this.view.articles.view(row);
    if (/^(text|check|toggle)$/.test(kind)) return { kind };
    // A checked row is locked only when the field asks for it with `disableForCheckedRows`.
    return { kind, isLocked: this.isSettled(row), clearOnFocus: this.field.clearOnFocus };
  }

  look(row: ControlGroup): ReturnType<NonNullable<TableRules['look']>> {
    return lookOfRow(row, this.field, this.view.wasLastScannedItem(row));
  }

  tapped(row: ControlGroup, column: Column, event: Event): void {
    // Asks `cell` and not `kind`, because the popover has the last word on what an info column
    // shows for this row. The check below still runs after the popover was opened.
    if (this.cell(row, column).kind === 'info') this.showArticle(row, event);
    if (this.view.isOpen()) checkByTap(row, column, this.field.multipleFieldsForCheck);
  }

  protected showArticle(row: ControlGroup, event: Event): void {
    void this.view.articles.open(row, event);
  }

  private isSettled(row: ControlGroup): boolean {
    return this.field.disableForCheckedRows && row.valueAt('checked') === true;
  }
}
