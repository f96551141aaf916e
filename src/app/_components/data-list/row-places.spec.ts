/*
 * Checks that takePlaces lets rows that stay in view keep their place, hands freed places to the
 * rows that come in, and carries over whether options are drawn.
 */
import { arrange, ListRow, NO_ROWS } from './list-row';
import { takePlaces, VisibleRow } from './row-places';

const rows = arrange(
  [{ items: Array.from({ length: 8 }, (_, id) => ({ id, title: String(id) })) }],
  NO_ROWS,
  String,
).base;

/**
 * The slices share the row objects of one list. They must, since takePlaces recognises a row by
 * its identity and not by its id.
 */
const placed = (from: number, to: number) =>
  rows.slice(from, to).map((row: ListRow, index) => ({ row, index: from + index, heading: undefined }));
const placeOf = (visible: VisibleRow[], row: number) =>
  visible.find((entry) => entry.row === rows[row])?.place;

it('leaves the rows that stay in view in their elements, and gives those of the others to new rows', () => {
  // The view moves from rows 0 to 3 on to rows 2 to 6. Rows 2 and 3 stay, 4 and 5 take what 0 and
  // 1 left, in that order, and row 6 finds nothing free and gets a new symbol, which makes five
  // different places.
  const before = takePlaces(placed(0, 4), [], true);
  const after = takePlaces(placed(2, 7), before, false);
  expect([2, 3].map((row) => placeOf(after, row))).toEqual([2, 3].map((row) => placeOf(before, row)));
  expect([4, 5].map((row) => placeOf(after, row))).toEqual([0, 1].map((row) => placeOf(before, row)));
  expect(new Set(after.map(({ place }) => place)).size).toBe(5);
  // Drawn options stay in their elements; the new one waits for its own.
  expect(after.map(({ hasOptions }) => hasOptions)).toEqual([true, true, true, true, false]);
});
