import type { CellStyle } from './cell-style';

export type CellEditor = 'text' | 'textarea' | 'number' | 'decimal';

/** How the cells of a column look and what they take. */
export interface Cell {
  /** Absent for what is only shown. */
  readonly editor?: CellEditor | undefined;
  /** Stands in place of the value while the form is edited. */
  readonly problem?: string | undefined;
  readonly unit?: string | undefined;
  readonly placeholder?: string | undefined;
  readonly helperText?: string | undefined;
  /** Typing replaces the whole text. */
  readonly clearOnFocus: boolean;
  readonly style: CellStyle;
}

export interface RowColumn {
  /** Of the control in each row. */
  readonly name: string;
  readonly heading: string | undefined;
  readonly headingStyle: CellStyle;
  readonly width: string | undefined;
  readonly content: Cell;
  readonly footer: Cell;
}

/** In any size of type. */
const LEAST_WIDTH = { words: '6rem', amounts: '4rem' };
const LENGTH = /^\d+(\.\d+)?(px|r?em|%|vw|ch)$/;

/**
 * The widths of a row's grid. They come from the definition alone: where the contents counted, each row would be as wide
 * as it likes, and a change in one would lay out all others again.
 */
export function gridOf(columns: readonly RowColumn[], hasButton: boolean): { tracks: string; least: string } {
  const widths = columns.map(({ width = '', content: { editor } }) => {
    const least = editor === 'text' || editor === 'textarea' ? LEAST_WIDTH.words : LEAST_WIDTH.amounts;
    if (!LENGTH.test(width)) return { least, track: `minmax(${least}, 1fr)` };
    return /%|vw/.test(width)
      ? { least, track: `minmax(${least}, ${width})` }
      : { least: width, track: width };
  });
  const tracks = widths.map(({ track }) => track);
  const least = widths.map((width) => width.least);
  const button = hasButton ? ['var(--app-touch-size)'] : [];
  return {
    tracks: [...tracks, ...button].join(' '),
    least: `calc(${['0px', ...least, ...button].join(' + ')})`,
  };
}
