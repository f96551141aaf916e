/*
 * Decides what the cells of a stock checklist show and what happens when the user enters one. cell
 * takes what the base class gives and adds a unit from the same row; entered keeps the matid of
 * that row on the field, so that a scanned place can be matched to it.
 */
import type { Column } from '../../../../_services/form-engine/column';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { toText } from '../../../../_util/functions/values';
import type { CellView } from '../../rows/table-rules';
import { StockRules } from '../stock/stock-rules';
import type { StockChecklistFormField } from './stock-checklist-form-field';

/** Where the goods lie: a scanned place goes to the row whose input has the focus. */
const PLACE = 'localStorageInfo';
/** What stands behind the amounts. */
const UNITS: Readonly<Record<string, string>> = {
  amt: 'puinfo',
  amtbilling: 'unit',
  correction: 'puinfo',
};

export class StockChecklistRules extends StockRules<StockChecklistFormField> {
  /**
   * Spreading false adds nothing, so reclamation gets a kind only when isRef is set.
   */
  protected readonly kinds = {
    checked: 'check',
    correction: 'number',
    text: 'words',
    popovermaterialinfo: 'info',
    ...(this.field.isRef && { reclamation: 'toggle' as const }),
  } as const;

  override cell(row: ControlGroup, column: Column): CellView {
    const cell = super.cell(row, column);
    const unit = this.field.isRef ? undefined : UNITS[column.type];
    // With amt 3 and puinfo 'crate' the cell gets the unit 'crate'; an empty unit leaves the cell
    // of the base class as it is.
    return unit ? { ...cell, unit: toText(row.valueAt(unit)) } : cell;
  }

  entered(row: ControlGroup, { name, type }: Column): void {
    if (name === PLACE && type === 'text' && this.view.isOpen())
      this.field.lastScannedItemId.set(row.valueAt('matid'));
  }
}
