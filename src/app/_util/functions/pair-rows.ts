import { groupBy } from './group-by';

/**
 * Which earlier row belongs to which present one. Each serves once, and equal keys pair in order, so that what was entered
 * for one row is never counted twice.
 * @param keysOf what tells rows apart, the surest first: each pairs those that are left. One without a key waits for the next
 */
export function pairRows<T>(
  rows: readonly T[],
  earlier: readonly T[],
  ...keysOf: ((row: T) => string | undefined)[]
): Map<T, T> {
  const pairs = new Map<T, T>();
  const left = new Set(earlier);
  for (const keyOf of keysOf) {
    if (!left.size) break;
    const waiting = groupBy(left, keyOf);
    for (const row of rows) {
      const key = pairs.has(row) ? undefined : keyOf(row);
      const match = key === undefined ? undefined : waiting.get(key)?.shift();
      if (!match) continue;
      pairs.set(row, match);
      left.delete(match);
    }
  }
  return pairs;
}
