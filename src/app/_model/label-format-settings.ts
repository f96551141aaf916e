export interface ColorSource {
  staticColor?: string | undefined;
  /** Data-bag key whose value is the colour of each object; goes before `staticColor`. */
  dynamicColor?: string | undefined;
}

export interface TextFormat {
  /** Format text with numbered placeholders, as `formatLabelString` renders it. */
  value: string;
  /** The keys of the placeholders, in their order. */
  databagKeys: string[];
}

/** How the server wants lists to show the objects of one type. */
export interface LabelFormatSettings {
  primary?: TextFormat & ColorSource;
  secondary?: TextFormat & ColorSource;
  tertiary?: TextFormat & ColorSource;
  /** Searched with the object, never shown. */
  keywords?: TextFormat;
  grouping?: { attribute: string; prefix?: string | undefined };
  /** Any `order` but "ASC" sorts descending. */
  sorting?: { attribute: string; order?: string | undefined };
  icon?: ColorSource & {
    staticIcon?: string | undefined;
    /** Data-bag key whose value is the icon of each object; goes before `staticIcon`. */
    dynamicIcon?: string | undefined;
    size?: string | undefined;
    library?: string | undefined;
  };
}

/** For types whose list text is the server's label, translated, when the server sets no format. */
export const LABEL_ONLY: LabelFormatSettings = { primary: { value: '{0}', databagKeys: ['label'] } };
