import { computed, Signal, untracked } from '@angular/core';
import type { Column } from '../../../_services/form-engine/column';
import type { ControlGroup } from '../../../_services/form-engine/controls/control-group';
import { toText } from '../../../_util/functions/values';
import type { CellView, TableRules } from './table-rules';

/** All in pixels. */
export interface Space {
  width: number;
  /** The size of the user's type. */
  readonly rem: number;
  /** As wide as the table needs to be: nothing scrolls. */
  readonly isEndless?: boolean;
}

/** Where the columns of a table stand. All in pixels. */
export interface TableLayout {
  readonly columns: readonly Column[];
  /** For a grid. In a stacked table without the box and the name, which stand above. */
  readonly tracks: string;
  /** With the empty space at the end, which lets also the last columns rest beside the name. */
  readonly width: number;
  /** Stay at the left edge while the others scroll. */
  readonly box: Column | undefined;
  readonly name: Column | undefined;
  readonly boxWidth: number;
  readonly nameWidth: number;
  /** The name has a line of its own above the other cells. */
  readonly isStacked: boolean;
  /** Those of a line with other cells below a row. Each has the whole width of the screen, below these cells. */
  readonly texts: readonly Column[];
  /** How far the table is scrolled when a column begins beside the name. */
  readonly rests: readonly number[];
}

/** Less is no room for a name beside anything. */
const STACKED_BELOW_REM = 15;
const PINNED_SHARE = 0.45;
const ACTION_WIDTH = 48;
/** Of a text in a line below a row, where it can take several lines. */
const LEAST_BELOW_REM = 5;
const PADDING = 8;
/** More of it before the first column, whose texts begin where those of the form do. */
const EDGE = 12;
/** Of a letter. Exact widths would need the fonts, and texts wrap anyway. */
const LETTER_REM = 0.65;
/** Of a letter of the headings, in which longer words are hyphenated. */
const HEADING_LETTER_REM = 0.58;
const LONGEST_HEADING = 10;
/** Those further down are hardly longer, and wrap. */
const MEASURED_ROWS = 100;
/** Of an input, at both sides of its text together. */
const INPUT_FRAME = 18;
/** Fit into each column for numbers whose definition gives no width. */
const USUAL_DIGITS = 4;

interface Width {
  least: number;
  /** What the content would like to have. */
  wanted: number;
  /** Less would cut a number, so not even the definition gets less. */
  entry?: number;
  isFixed?: boolean;
}

interface Options {
  readonly isOpen: boolean;
  readonly isBelow?: boolean;
  readonly digits?: Digits;
}

/** The length of the longest number in each column for numbers. */
type Digits = ReadonlyMap<Column, Signal<number>>;

/** A number cannot wrap, so all rows count. Each cell is followed by itself, and short ones count alike: most keys change nothing. */
export function digitsOf(rules: TableRules, rows: readonly ControlGroup[]): Digits {
  return new Map(
    rules.columns
      .filter((column) => /^(number|digits)$/.test(rules.kind(column)))
      .map((column) => {
        const least = column.width ? 0 : USUAL_DIGITS;
        const lengths = rows.map((row) =>
          computed(() => Math.max(toText(row.valueAt(column.name)).length, least)),
        );
        return [column, computed(() => lengths.reduce((most, length) => Math.max(most, length()), 0))];
      }),
  );
}

/**
 * The widths come from the definition, the longest numbers and the longest texts. Texts are read once: each row is a grid of its
 * own, and every key would lay out all rows again.
 */
export function layOut(
  rules: TableRules,
  rows: readonly ControlGroup[],
  { isEndless, ...space }: Space,
  { isOpen, isBelow = false, digits = digitsOf(rules, rows) }: Options,
): TableLayout {
  const shown = rules.columns.filter(({ type }) => !type.startsWith('hidden'));
  const texts = isBelow && shown.length > 1 ? shown.filter((column) => rules.kind(column) === 'words') : [];
  const columns = [...shown.filter((column) => !texts.includes(column)), ...texts];
  const kinds = columns.map((column) => rules.kind(column));
  const measured = rows.slice(0, MEASURED_ROWS);
  const lengths = columns.map((column) => digits.get(column)?.());
  const widths = untracked(() =>
    columns.map((column, index) =>
      widthOf(rules, column, kinds[index] ?? 'text', measured, space, lengths[index]),
    ),
  );
  // It has no name to stay beside, so it is rather narrow than half out of sight.
  if (isBelow)
    for (const [index, width] of widths.entries())
      if (kinds[index] === 'words' && !columns[index]?.width) width.least = LEAST_BELOW_REM * space.rem;
  const actions = isOpen ? (rules.actions ?? []).map(() => ACTION_WIDTH) : [];
  const [first] = widths;
  if (first && kinds[0] !== 'check') {
    first.least += EDGE;
    first.wanted += EDGE;
  }
  for (const text of texts) widths[columns.indexOf(text)] = fixed(0);
  if (isEndless) {
    for (const width of widths) width.least = width.wanted;
    space.width = Math.max(space.width, sum(widths.map(({ wanted }) => wanted)) + sum(actions));
  }

  const isStacked = !isBelow && space.width < STACKED_BELOW_REM * space.rem;
  const boxIndex = isBelow ? -1 : kinds.indexOf('check');
  const nameIndex = columns.findIndex(
    ({ alignment }, index) => !isBelow && alignment === 'left' && /^(text|words)$/.test(kinds[index] ?? ''),
  );
  const boxWidth = widths[boxIndex]?.least ?? 0;
  const name = widths[nameIndex];
  if (isStacked)
    for (const index of [boxIndex, nameIndex]) widths[index] = { least: 0, wanted: 0, isFixed: true };
  else if (name && !isEndless) name.least = Math.min(name.wanted, space.width * PINNED_SHARE - boxWidth);

  const shared = share(widths, space.width - sum(actions));
  const nameWidth = isStacked ? space.width - boxWidth : (shared[nameIndex] ?? 0);
  const pinned = isStacked ? 0 : boxWidth + nameWidth;
  const content = sum(shared) + sum(actions);
  // A line below a row only needs its end in sight.
  const rests = isBelow
    ? [Math.max(content - space.width, 0)]
    : restsOf([...shared, ...actions], pinned, content - space.width, [boxIndex, nameIndex]);
  return {
    columns,
    tracks: [...shared.filter((width) => width), ...actions].map((width) => `${width}px`).join(' '),
    width: Math.max(space.width, space.width + (rests.at(-1) ?? 0)),
    box: columns[boxIndex],
    name: columns[nameIndex],
    boxWidth,
    nameWidth,
    isStacked,
    texts,
    rests,
  };
}

/** What is left goes to the texts that need it, then to all. */
function share(widths: readonly Width[], available: number): number[] {
  const least = widths.map((width) => width.least);
  let spare = available - sum(least);
  if (spare <= 0) return least;
  const needs = widths.map(({ least: width, wanted }) => Math.max(wanted - width, 0));
  const needed = sum(needs);
  const met = Math.min(1, spare / (needed || 1));
  const filled = least.map((width, index) => width + (needs[index] ?? 0) * met);
  spare -= needed * met;
  const growing = filled.map((width, index) => (widths[index]?.isFixed ? 0 : width));
  const whole = sum(growing);
  return filled.map((width, index) => (whole ? width + (spare * (growing[index] ?? 0)) / whole : width));
}

/** From the start to where the end of the table is in sight. */
function restsOf(
  widths: readonly number[],
  pinned: number,
  hidden: number,
  stay: readonly number[],
): number[] {
  const rests = [0];
  if (hidden < 1) return rests;
  let left = 0;
  for (const [index, width] of widths.entries()) {
    const rest = left - pinned;
    left += width;
    if (stay.includes(index) || rest <= 0) continue;
    rests.push(rest);
    if (rest >= hidden) return rests;
  }
  // With a long number, the last column may be wider than what is free beside the name.
  return hidden - (rests.at(-1) ?? 0) < 1 ? rests : [...rests, hidden];
}

function widthOf(
  rules: TableRules,
  column: Column,
  kind: CellView['kind'],
  rows: readonly ControlGroup[],
  space: Space,
  digits = 0,
): Width {
  const {
    least,
    wanted,
    isFixed = false,
    entry = 0,
  } = usualWidth(rules, column, kind, rows, space.rem, digits);
  const defined = definedWidth(column.width, space);
  if (!defined) return { least, wanted, isFixed };
  const width = Math.max(defined.width, defined.isShare ? least : entry);
  return { least: width, wanted: width, isFixed: !defined.isShare };
}

function usualWidth(
  rules: TableRules,
  column: Column,
  kind: CellView['kind'],
  rows: readonly ControlGroup[],
  rem: number,
  digits: number,
): Width {
  const letters = (count: number) => count * LETTER_REM * rem + PADDING;
  const heading = Math.min(longestWord(column.label), LONGEST_HEADING) * HEADING_LETTER_REM * rem + PADDING;
  switch (kind) {
    case 'check':
      return fixed(Math.max(48, 2.2 * rem));
    case 'toggle':
    case 'photo':
    case 'info':
      return fixed(Math.max(64, Math.min(heading, 4 * rem)));
    case 'number':
    case 'digits': {
      const unit = longest(rows.map((row) => rules.cell(row, column).unit));
      const usual = Math.max(74, 3.5 * rem) + PADDING;
      const bare = Math.max(usual, heading);
      const number = digits && letters(digits) + INPUT_FRAME;
      const beside = unit && letters(unit);
      // The unit takes a line of its own where there is no room beside a usual input. It would squeeze a longer one.
      const entry = number > usual ? number + beside : number;
      return { least: Math.max(bare, beside, entry), wanted: Math.max(bare + beside, entry), entry };
    }
    case 'button': {
      const text = longest(rows.map((row) => rules.cell(row, column).text));
      const least = Math.max(64, heading, letters(text));
      return { least, wanted: least };
    }
    case 'moment':
      return { least: 6.5 * rem, wanted: 6.5 * rem };
    case 'choice':
      return { least: 8 * rem, wanted: 12 * rem };
    case 'words':
      return { least: 8 * rem, wanted: 14 * rem };
    case 'text': {
      const texts = rows.map((row) => {
        const { text = toText(row.valueAt(column.name)), unit } = rules.cell(row, column);
        return unit ? `${text} ${unit}` : text;
      });
      const wanted = Math.min(Math.max(letters(longest(texts)), heading), 20 * rem);
      return { least: Math.max(Math.min(wanted, 7 * rem), heading), wanted };
    }
  }
}

function fixed(width: number): Width {
  return { least: width, wanted: width, isFixed: true };
}

/** A bare number is a share of the table's width, too. */
function definedWidth(
  text: string | undefined,
  space: Space,
): { width: number; isShare: boolean } | undefined {
  const [, number, unit = '%'] = /^(\d+(?:\.\d+)?)(px|r?em|%|vw|ch)?$/.exec(text ?? '') ?? [];
  const amount = Number(number);
  if (!amount) return undefined;
  if (unit === '%' || unit === 'vw') return { width: (space.width * amount) / 100, isShare: true };
  const size = { px: 1, ch: LETTER_REM * space.rem }[unit] ?? space.rem;
  return { width: amount * size, isShare: false };
}

function longestWord(text: string): number {
  return longest(text.split(/[\s/-]+/));
}

function longest(texts: readonly (string | undefined)[]): number {
  return texts.reduce((length, text) => Math.max(length, text?.length ?? 0), 0);
}

function sum(numbers: readonly number[]): number {
  return numbers.reduce((total, number) => total + number, 0);
}
