import type { Column } from '../../../_services/form-engine/column';
import type { ControlGroup } from '../../../_services/form-engine/controls/control-group';
import type { TableRules } from './table-rules';

/** A tap on one of the first columns does what the row's box does, which takes its own taps. */
export function checkByTap(row: ControlGroup, { index, type }: Column, lastIndex: number): void {
  if (type === 'checked' || index > lastIndex) return;
  row.get('checked')?.patch(row.valueAt('checked') !== true);
}

export function lookOfRow(
  row: ControlGroup,
  { lightColorForCheckedRows }: { readonly lightColorForCheckedRows: boolean },
  isScanned: boolean,
): ReturnType<NonNullable<TableRules['look']>> {
  const isChecked = lightColorForCheckedRows && row.valueAt('checked') === true;
  if (isScanned) return isChecked ? 'checked scanned' : 'scanned';
  return isChecked ? 'checked' : '';
}
