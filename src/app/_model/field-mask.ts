/** How a detail view shows one field. */
export interface FieldMask {
  visible?: boolean | 'true' | 'false';
  /** Ascending. */
  order?: number;
  /** The attribute that holds the value, where it is not the field's own name. */
  appremapping?: string;
  /** Stands in the key of the field's caption in place of the field's own name. */
  labelremapping?: string;
  /** Shown as a link to call or to write a mail, or opens the map. */
  customaction?: 'ISPHONE' | 'ISMAIL' | 'OPENSMAP';
  /** The value is a translation key. */
  needstranslation?: boolean;
  /** The value is a time in epoch milliseconds, shown as a date. */
  istimestamp?: boolean;
}

export type FieldMasks = Readonly<Record<string, FieldMask>>;
