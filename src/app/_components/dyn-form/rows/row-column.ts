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

/** Wide enough for an amount, also in large type. */
const LEAST_WIDTH = '4.25rem';
const LENGTH = /^\d+(\.\d+)?(px|r?em|%|vw|ch)$/;

/**
 * The widths of a row's grid. They come from the definition alone: where the contents counted, each row would be as wide
 * as it likes, and a change in one would lay out all others again.
 */
export function gridOf(columns: readonly RowColumn[], hasButton: boolean): { tracks: string; least: string } {
  const widths = columns.map(({ width = '' }) => (LENGTH.test(width) ? width : undefined));
  const isFixed = (width: string | undefined) => width !== undefined && !/%|vw/.test(width);
  const tracks = widths.map((width) =>
    isFixed(width) ? width : `minmax(${LEAST_WIDTH}, ${width ?? '1fr'})`,
  );
  const least = widths.map((width) => (isFixed(width) ? width : LEAST_WIDTH));
  const button = hasButton ? ['var(--app-touch-size)'] : [];
  return {
    tracks: [...tracks, ...button].join(' '),
    least: `calc(${['0px', ...least, ...button].join(' + ')})`,
  };
}
