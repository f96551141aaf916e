import { toText } from '../_util/functions/values';
import { AppParameter } from './app-parameter';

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

/** @param objRef such as "kez/ServiceJob" */
export function labelParameterKey(objRef: string, suffix: string): string {
  return `kezmc.labels.${objRef.split('/')[1]?.toLowerCase()}.${suffix}`;
}

/** The settings under "kezmc.labels." and the type's name, or undefined when the server set none. */
export function labelFormatSettingsFrom(
  parameters: AppParameter,
  objRef: string,
): LabelFormatSettings | undefined {
  const read = (suffix: string) => toText(parameters[labelParameterKey(objRef, suffix)]) || undefined;

  const textFormat = (prefix: string): TextFormat | undefined => {
    const value = read(`${prefix}format`);
    const keys = read(`${prefix}keys`);
    return value && keys ? { value, databagKeys: keys.split(',') } : undefined;
  };
  const colors = (prefix: string): ColorSource => ({
    staticColor: read(`${prefix}staticcolor`),
    dynamicColor: read(`${prefix}dynamiccolor`),
  });
  const line = (prefix: string) => {
    const format = textFormat(prefix);
    return format && { ...format, ...colors(prefix) };
  };
  const groupBy = read('grouping.attribute');
  const sortBy = read('sorting.attribute');
  const staticIcon = read('icon.staticicon');
  const dynamicIcon = read('icon.dynamicicon');

  const settings: LabelFormatSettings = {
    primary: line(''),
    secondary: line('secondary.'),
    tertiary: line('tertiary.'),
    keywords: textFormat('keywords.'),
    grouping: groupBy ? { attribute: groupBy, prefix: read('grouping.prefix') } : undefined,
    sorting: sortBy ? { attribute: sortBy, order: read('sorting.order') } : undefined,
    icon:
      staticIcon || dynamicIcon
        ? {
            staticIcon,
            dynamicIcon,
            size: read('icon.size'),
            library: read('icon.library'),
            ...colors('icon.'),
          }
        : undefined,
  };
  return Object.values(settings).some(Boolean) ? settings : undefined;
}
