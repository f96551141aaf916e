import { pairRows } from '../../_util/functions/pair-rows';
import type { ControlGroup } from './controls/control-group';
import type { Values } from './controls/control-node';

/** The stored values of rows that the device makes (`pairRows`). A row that is new has none. */
export function storedRows(
  rows: readonly ControlGroup[],
  stored: readonly Values[],
  ...keysOf: ((row: Values) => string | undefined)[]
): Map<ControlGroup, Values> {
  const present = rows.map((row) => [row, row.raw()] as const);
  const pairs = pairRows(
    present.map(([, values]) => values),
    stored,
    ...keysOf,
  );
  return new Map(
    present.flatMap(([row, values]) => {
      const found = pairs.get(values);
      return found ? [[row, found] as const] : [];
    }),
  );
}
