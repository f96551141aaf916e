import type { Column } from '../../../../_services/form-engine/column';
import { Control } from '../../../../_services/form-engine/controls/control';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { toText } from '../../../../_util/functions/values';
import { lookOfRow } from '../../rows/checked-rows';
import type { CellView, TableRules } from '../../rows/table-rules';
import { isWeighed } from './order-item-amounts';
import type { OrderItemColumn } from './order-item-columns';
import type { OrderItemRowsFormField } from './order-item-rows-form-field';
import type { OrderItemActions } from './order-item-rows-view';
import { ReclamationRules } from './reclamation-rules';

const KINDS: ReadonlyMap<string, CellView['kind']> = new Map([
  ['checked', 'check'],
  ['reclamation', 'toggle'],
  ['amtdlv', 'number'],
  ['amtbillingdlv', 'number'],
  ['posvalue', 'number'],
  ['number', 'number'],
  ['text', 'words'],
  ['showformular', 'button'],
  ['popovermaterialinfo', 'info'],
  ['date', 'moment'],
]);
const TEXT: CellView = { kind: 'text' };
const NOTHING: CellView = { kind: 'text', text: '' };
/** Have a decimal comma among the values of another form. */
const AMOUNTS = ['amtdlv', 'amtbillingdlv', 'posvalue'];

/** A row of goods, with the lines for its formula and its complaint below it. */
export class OrderItemRules implements TableRules {
  readonly columns: readonly OrderItemColumn[];
  private readonly formula: TableRules;
  private readonly reclamation: TableRules;

  constructor(
    protected readonly field: OrderItemRowsFormField,
    private readonly view: OrderItemActions,
  ) {
    this.columns = view.columnsOf(field.fieldMatrix);
    this.formula = view.createFormulaRules();
    this.reclamation = new ReclamationRules(field, view);
  }

  kind({ type }: Column): CellView['kind'] {
    const kind = KINDS.get(type) ?? 'text';
    if (this.field.isRef) return /^(check|toggle)$/.test(kind) ? kind : 'text';
    return kind === 'moment' && !this.view.looks.formatsValues ? 'text' : kind;
  }

  cell(row: ControlGroup, column: Column & Partial<OrderItemColumn>): CellView {
    const kind = this.kind(column);
    const isSettled = this.view.isSettled(row);
    switch (kind) {
      case 'check':
        return { kind };
      case 'toggle':
        return { kind, isLocked: isSettled || this.field.isReclamationLocked(row) };
      case 'button':
        return isWeighed(row) && this.field.allowCalculationForWeightingArticle
          ? { kind, icon: 'calculator-outline', isLocked: isSettled }
          : NOTHING;
      case 'info':
        return this.view.articles.view(row);
      case 'text':
        return this.readOut(row, column);
    }
    if (column.type === 'amtbillingdlv' && !isWeighed(row)) return TEXT;
    const isLocked =
      isSettled || (column.onlyEditableIfReclamation === true && row.valueAt('reclamation') !== true);
    if (isLocked && this.view.looks.showsLockedAsText && column.type !== 'number')
      return this.readOut(row, column);
    return kind === 'moment'
      ? this.view.moments.view(row.valueAt(column.name), 'date')
      : { kind, isLocked, clearOnFocus: this.field.clearOnFocus, problem: problemOf(row, column) };
  }

  below(row: ControlGroup): readonly TableRules[] {
    const hasFormula =
      isWeighed(row) &&
      this.field.allowCalculationForWeightingArticle &&
      row.valueAt('showformular') === true;
    return [
      ...(hasFormula ? [this.formula] : []),
      ...(row.valueAt('reclamation') === true ? [this.reclamation] : []),
    ];
  }

  look(row: ControlGroup): ReturnType<NonNullable<TableRules['look']>> {
    return lookOfRow(row, this.field, this.view.wasLastScannedItem(row));
  }

  tapped(row: ControlGroup, column: Column, event: Event): void {
    switch (this.cell(row, column).kind) {
      case 'button':
        this.view.toggleFormular(row);
        break;
      case 'info':
        void this.view.articles.open(row, event);
        break;
      case 'moment':
        void this.view.updateOrderItemDate(column.name, row);
    }
    this.view.clickedOnCell(column, row);
  }

  typed(row: ControlGroup, { type }: Column): void {
    if (type === 'amtdlv') this.field.amounts.amtdlvChanged(row);
  }

  entered(row: ControlGroup, { type }: Column): void {
    if (type === 'posvalue') this.view.posvalueFocus(row);
  }

  left(row: ControlGroup, { name, type }: Column): void {
    if (type === 'posvalue') this.view.posvalueBlur(name, row);
    if (type === 'amtbillingdlv') void this.view.amtbillingdlvChanged(name, row);
  }

  private readOut(row: ControlGroup, { name, type }: Column): CellView {
    const value = row.valueAt(name);
    if (!this.view.looks.formatsValues) return TEXT;
    if (/^(readonly)?date$/.test(type))
      return { kind: 'text', text: this.view.moments.view(value, 'date').text };
    const hasComma = name === 'origposvalue' || (this.field.isRef && AMOUNTS.includes(name));
    return hasComma ? { kind: 'text', text: toText(value).replace('.', ',') } : TEXT;
  }
}

function problemOf(row: ControlGroup, { name }: Column): string | undefined {
  const control = row.get(name);
  return control instanceof Control && control.errors()?.['needsChange']
    ? 'VALIDATOR.NEEDSCHANGE'
    : undefined;
}
