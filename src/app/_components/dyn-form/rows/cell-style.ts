export interface CellBorder {
  color: string;
  style: string;
  width: string;
  /** "left", "top", "right", "bottom"; all four for any other text. */
  side: string;
}

/** The looks of a table, its caption or a cell, as the form definition writes them. */
export interface CellStyle {
  align: 'left' | 'center' | 'right';
  /** Such as "20%" or "80px". */
  width?: string | undefined;
  borders: readonly CellBorder[];
}
