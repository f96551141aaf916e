export interface MenuToolbarSlot {
  label?: {
    /** A translation key unless `plaintext` is set. */
    text: string;
    plaintext?: boolean;
  };
  /** A placeholder ("#curDate") or an attribute of an object of the working state ("car.label"). */
  content?: string;
  /** The text to show; computed by the app. */
  viewLabel?: string;
}

export type MenuToolbarPosition = 'start' | 'center' | 'end';

/** A toolbar that the server defines for a menu. */
export interface MenuToolbar extends Partial<Record<MenuToolbarPosition, MenuToolbarSlot>> {
  /** A colour name of the toolkit's palette. */
  color?: { static?: string };
}
