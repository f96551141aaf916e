export type DataListHandler = (id: unknown) => void | Promise<void>;

/** One row of a list. Colours are colour names of the toolkit's palette. */
export interface DataListItem {
  /** What the row stands for; handed to every handler of the row. */
  id?: unknown;

  title?: string | undefined;
  titleTranslate?: boolean;
  titleColor?: string | undefined;
  subtitle?: string | undefined;
  subtitleTranslate?: boolean;
  subtitleColor?: string | undefined;
  text?: string | undefined;
  textTranslate?: boolean;
  textColor?: string | undefined;

  note?: string | number | undefined;
  noteType?: 'text' | 'badge';
  /** Absent: right after the lines. */
  noteSlot?: 'start' | 'end';
  noteColor?: string | undefined;

  leftIcon?: string | undefined;
  leftIconLibrary?: string | undefined;
  leftIconSize?: string | undefined;
  leftIconColor?: string | undefined;
  leftIconColorHex?: string | undefined;
  leftIconClick?: DataListHandler;
  rightIcon?: string | undefined;
  rightIconLibrary?: string | undefined;
  rightIconSize?: string | undefined;
  rightIconColor?: string | undefined;
  rightIconColorHex?: string | undefined;
  rightIconClick?: DataListHandler;
  /** Stands before the right icon. */
  rightSecondaryIcon?: string | undefined;
  rightSecondaryIconLibrary?: string | undefined;
  rightSecondaryIconSize?: string | undefined;
  rightSecondaryIconColor?: string | undefined;
  rightSecondaryIconColorHex?: string | undefined;
  rightSecondaryIconClick?: DataListHandler;

  unread?: boolean;
  background?: string | undefined;
  click?: DataListHandler;
  /** Searched with the lines, never shown. */
  keywords?: string | undefined;
  /** The item passes every search term. */
  alwaysShowInFilter?: boolean;
  /** Keys of the sliding options that the list was given. */
  startSlidingOptions?: string[];
  endSlidingOptions?: string[];
  /** The header above this row; written by the list. */
  groupHeader?: { title?: string | undefined; background?: string | undefined } | undefined;
}

export interface DataListGroup {
  /** Absent or empty: no header row; a single blank: a coloured band without text. */
  title?: string | undefined;
  background?: string | undefined;
  items: DataListItem[];
}
