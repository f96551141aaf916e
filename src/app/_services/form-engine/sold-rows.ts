import { toAmount } from '../../_util/functions/to-amount';
import { dictsIn, toText } from '../../_util/functions/values';
import type { AbstractFormField } from './abstract-form-field';
import { valueIn, Values } from './controls/control-node';

/** Tells rows of order items apart, those made on the device included. */
export function orderItemOf(row: Values): string {
  return ['oiid', 'oisid'].map((name) => toText(valueIn(row, name))).join('/');
}

/**
 * The order items that the form took goods from when it was last submitted (`orderItemOf`). The device offers less of them
 * since then, or nothing: in this form their rows stay as they are stored, or a change of it would take the goods back.
 */
export function soldBefore(
  { booked, name }: Pick<AbstractFormField, 'booked' | 'name'>,
  amountColumn: string,
): ReadonlySet<string> {
  const rows = dictsIn(booked && valueIn(booked, name));
  return new Set(rows.filter((row) => toAmount(row[amountColumn])).map(orderItemOf));
}
