/*
 * Lays out tables from stubbed rules and checks the resulting pixels: what stays pinned, where
 * scrolling may rest and how wide columns get. A helper turns a list of columns and a space into a
 * layout, with the tracks as numbers. The expected values follow from the constants of the layout,
 * such as its letter widths and the pinned share, and change with them.
 */
import type { Column } from '../../../_services/form-engine/column';
import { Control } from '../../../_services/form-engine/controls/control';
import { ControlGroup } from '../../../_services/form-engine/controls/control-group';
import { layOut, Space } from './table-layout';
import type { CellView, TableRules } from './table-rules';

/**
 * Aligned to the right unless told otherwise, since the first text column aligned to the left
 * becomes the pinned name.
 */
const columnOf = (name: string, type: string, alignment = 'right', width?: string): Column => ({
  index: 0,
  name,
  source: name,
  type,
  label: name,
  alignment,
  required: false,
  width,
});

const CHECKLIST = [
  columnOf('ok', 'check', 'center'),
  columnOf('id', 'hidden'),
  columnOf('no', 'text'),
  columnOf('article', 'text', 'left'),
  ...['ordered', 'delivered', 'billed', 'price'].map((name) => columnOf(name, 'number')),
  columnOf('remark', 'words', 'left'),
];

/**
 * Long enough to want more than the pinned share of a phone, so the name is cut down to that
 * share.
 */
const row = new ControlGroup([['article', new Control('Organic wholemeal spelt bread, sliced')]]);

interface Given {
  isBelow?: boolean;
  /** Behind each amount. */
  unit?: string | undefined;
  rows?: readonly ControlGroup[];
}

function lay(columns: readonly Column[], space: Space, { isBelow = false, unit, rows = [row] }: Given = {}) {
  const rules: TableRules = {
    columns,
    // The type doubles as the kind, so a test picks the kind of a cell by the type of its column.
    kind: ({ type }) => type as CellView['kind'],
    cell: (_row, { type }) => ({ kind: type as CellView['kind'], unit }),
  };
  const layout = layOut(rules, rows, space, { isOpen: true, isBelow });
  // Drops the "px" of each track. Columns of no width have no track, so in a stacked table the
  // indexes differ from those of the columns.
  return { ...layout, widths: layout.tracks.split(' ').map(parseFloat) };
}

const sum = (numbers: readonly number[]) => numbers.reduce((total, number) => total + number, 0);

it('keeps the box and the name in sight on a phone, and lets each column rest beside them', () => {
  const { box, name, boxWidth, nameWidth, rests, widths, width, isStacked } = lay(CHECKLIST, {
    width: 390,
    rem: 16,
  });
  expect([box?.name, name?.name, isStacked]).toEqual(['ok', 'article', false]);
  expect(boxWidth + nameWidth).toBeCloseTo(390 * 0.45);
  // Each rest but the first must put the start of some column right at the edge of the pinned
  // part.
  const starts = widths.map((_, index) => sum(widths.slice(0, index)));
  for (const rest of rests.slice(1))
    expect(starts).toContainEqual(expect.closeTo(rest + boxWidth + nameWidth));
  // From the last place the end of the table is in sight.
  expect(width - 390).toBeCloseTo(rests.at(-1) ?? NaN);
  // The last rest goes 4.5 pixels beyond the end of the cells here, which leaves that much empty
  // space.
  expect(width).toBeGreaterThanOrEqual(sum(widths));
});

it('shows four amounts whole on a phone, the last under two words', () => {
  const amounts = ['zu kassieren', 'Kartenzahlung', 'Barzahlung', 'offen/retour'];
  // Headings count by their longest word, up to ten letters: 103.52 + 100.8 + 100.8 + 63.68 =
  // 368.8 pixels, the first with the extra edge.
  const { rests } = lay(
    amounts.map((name) => columnOf(name, 'text')),
    { width: 390, rem: 16 },
  );
  expect(rests).toEqual([0]);
});

it.each([
  { width: 390, rem: 16 },
  { width: 320, rem: 32 },
])('keeps the expected amount beside the input for what is missing: %j', (space) => {
  const check = [
    columnOf('ok', 'check', 'center'),
    columnOf('article', 'text', 'left'),
    columnOf('Geladen', 'text'),
    columnOf('Fehlt', 'number'),
  ];
  // In the second space 320 is less than 15 * 32, so the name moves above and the two amounts need
  // only 153.6 + 132.8 = 286.4 pixels.
  const { rests } = lay(check, space, { unit: 'Karton' });
  expect(rests).toEqual([0]);
});

it('shares the whole width of a tablet among the columns', () => {
  const { widths, width, rests } = lay(CHECKLIST, { width: 1024, rem: 16 });
  expect([sum(widths), width, rests]).toEqual([expect.closeTo(1024), 1024, [0]]);
  expect(widths).toHaveLength(8);
});

it('puts the name above the other cells in type of twice the size', () => {
  // Only six tracks, since the box and the name share the line above.
  const { isStacked, widths, boxWidth, nameWidth } = lay(CHECKLIST, { width: 390, rem: 32 });
  expect([isStacked, widths.length, boxWidth + nameWidth]).toEqual([true, 6, 390]);
});

it.each([
  ['120px', 120],
  ['10rem', 160],
  ['50%', 195],
  ['50', 195],
  // Too little for an amount.
  ['5%', 82],
  ['calc(1px)', 82],
])('gives a column of the width %s %i pixels', (text, expected) => {
  // Six columns of at least 82 pixels already overfill the phone, so nothing is left to share out
  // and the last keeps its exact width.
  const others = Array.from({ length: 6 }, (_, index) => columnOf(`n${index}`, 'number'));
  const { widths } = lay([...others, columnOf('a', 'number', 'right', text)], { width: 390, rem: 16 });
  expect(widths.at(-1)).toBe(expected);
});

it.each([
  { width: undefined, unit: undefined, least: 120 },
  { width: '10%', unit: undefined, least: 120 },
  { width: '60px', unit: undefined, least: 120 },
  { width: undefined, unit: 'Karton', least: 180 },
])('has room for a long number far down the table, and scrolls to its end: %j', ({ width, unit, least }) => {
  // The long number stands behind the 100 rows whose texts are measured. Ten characters take 10 *
  // 0.65 * 16 + 8 + 18 = 130 pixels, more than either defined width gives.
  const rows = [...Array<ControlGroup>(200).fill(row), new ControlGroup([['sum', new Control(1234567.85)]])];
  const columns = [...CHECKLIST, columnOf('sum', 'number', 'right', width)];
  const layout = lay(columns, { width: 320, rem: 16 }, { rows, unit });
  expect(layout.widths.at(-1)).toBeGreaterThan(least);
  // A remainder of less than one pixel gets no rest of its own, hence the tolerance.
  expect(layout.width).toBeGreaterThan(sum(layout.widths) - 1);
});

it('shows the whole line below a row on a small phone', () => {
  const complaint = ['choice', 'number', 'words', 'photo'].map((kind) => columnOf(kind, kind));
  // The words take a line of their own, which leaves 140 + 82 + 64 = 286 pixels for the others.
  expect(lay(complaint, { width: 375, rem: 16 }, { isBelow: true }).rests).toEqual([0]);
});
