import { pairRows } from '../../_util/functions/pair-rows';
import { toAmount } from '../../_util/functions/to-amount';
import { dictsIn, toText } from '../../_util/functions/values';
import type { AbstractFormField } from './abstract-form-field';
import type { ControlGroup } from './controls/control-group';
import { valueIn, Values } from './controls/control-node';
import { storedRows } from './stored-rows';

/**
 * What tells rows of order items apart, the surest first: the back end may give an item another position. One that the device
 * made gets another id from the back end, and keeps its position. Not every definition has a column for that.
 */
const KEYS: readonly ((row: Values) => string | undefined)[] = [
  (row) => toText(valueIn(row, 'oiid')) || undefined,
  (row) => {
    const ids = ['oiid', 'oisid'].map((name) => toText(valueIn(row, name))).join('/');
    return toText(valueIn(row, 'posidx')) || ids;
  },
];

/**
 * The stored values of rows of order items. An item that the office has put in the place of another has none, but in a form
 * that is changed after its submission: that keeps what it has booked.
 */
export function storedItemRows(
  { booked }: Pick<AbstractFormField, 'booked'>,
  rows: readonly ControlGroup[],
  stored: readonly Values[],
): Map<ControlGroup, Values> {
  const pairs = [...storedRows(rows, stored, ...KEYS)].filter(([row, found]) => {
    const [present, former] = [row.valueAt('oiid'), valueIn(found, 'oiid')].map(toText);
    return booked || !present || !former || present === former;
  });
  return new Map(pairs);
}

/**
 * The stored rows of the order items that the form took goods from when it was last submitted. The device offers less of them
 * since then, or nothing: in this form their rows stay as they are stored, or a change of it would take the goods back.
 */
export function soldBefore(
  { booked, name }: Pick<AbstractFormField, 'booked' | 'name'>,
  amountColumn: string,
  stored: readonly Values[],
): ReadonlySet<Values> {
  const sold = dictsIn(booked && valueIn(booked, name)).filter((row) => toAmount(row[amountColumn]));
  return new Set(pairRows<Values>(sold, stored, ...KEYS).values());
}
