import type { DataListGroup } from '../../_model/data-list-item';
import type { ListRow } from './list-row';

export interface PlacedRow {
  row: ListRow;
  /** Among all rows that can be scrolled to. */
  index: number;
  heading: DataListGroup | undefined;
}

export interface VisibleRow extends PlacedRow {
  /** Names elements of the page that show one row after the other: new ones would cost a frame on an old phone. */
  place: symbol;
  /** They are drawn after the first picture, and then stay. */
  hasOptions: boolean;
}

/** Rows that stay in view keep their elements, so that a tap or a swipe goes on; the others take what has become free. */
export function takePlaces(
  rows: readonly PlacedRow[],
  before: readonly VisibleRow[],
  withOptions: boolean,
): VisibleRow[] {
  const shown = new Set(rows.map(({ row }) => row));
  const kept = new Map(before.map((entry) => [entry.row, entry]));
  const free = before.filter(({ row }) => !shown.has(row));
  return rows.map((placed) => {
    const taken = kept.get(placed.row) ?? free.shift();
    return {
      ...placed,
      place: taken?.place ?? Symbol(),
      hasOptions: withOptions || (taken?.hasOptions ?? false),
    };
  });
}
