import type { ControlGroup } from './controls/control-group';
import type { Values } from './controls/control-node';

/**
 * Which stored values belong to which row of the device. Each stored row serves once, and equal keys pair in order, so that
 * what was entered for one article is never counted twice.
 * @param keyOf what tells rows apart; those without one pair among themselves
 */
export function pairRows(
  rows: readonly ControlGroup[],
  stored: readonly Values[],
  keyOf: (row: Values) => string | undefined,
): Map<ControlGroup, Values> {
  const waiting = new Map<string | undefined, Values[]>();
  for (const values of stored) {
    const key = keyOf(values);
    const alike = waiting.get(key);
    if (alike) alike.push(values);
    else waiting.set(key, [values]);
  }
  const pairs = new Map<ControlGroup, Values>();
  for (const row of rows) {
    const values = waiting.get(keyOf(row.raw()))?.shift();
    if (values) pairs.set(row, values);
  }
  return pairs;
}
