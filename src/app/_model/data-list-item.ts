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
  /** What the tap does, for those who do not see the icon; a finished text, as all labels of icons. */
  leftIconLabel?: string;
  rightIcon?: string | undefined;
  rightIconLibrary?: string | undefined;
  rightIconSize?: string | undefined;
  rightIconColor?: string | undefined;
  rightIconColorHex?: string | undefined;
  rightIconClick?: DataListHandler;
  rightIconLabel?: string;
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
}

export interface DataListGroup {
  /** Absent or empty: no header row; a single blank: a coloured band without text. */
  title?: string | undefined;
  background?: string | undefined;
  items: DataListItem[];
}

/** What swiping a row open offers. The list is given all of them under keys, of which each row names its own. */
export interface SlidingOption {
  text: string;
  icon?: string;
  iconSize?: string;
  color?: string;
  /** Widens over the row on a long swipe. */
  expandable?: boolean;
  onClick: DataListHandler;
}

/** A box above the list: only items that contain the value of a checked one are shown. */
export interface PredefinedFilter {
  label: string;
  value: string;
  preselected?: boolean;
}
