import { isDict, isString } from '../../_util/functions/values';

/** Gives a glyph of one published icon set as the address of its picture; nothing for a name it does not have. */
type IconSet = (name: string) => Promise<string | undefined>;

// Menus and label formats name any glyph, so each set comes whole, with the first icon that is drawn from it. It
// is then there without a network, too, unlike a file per glyph.

const ionicons: IconSet = async (name) => {
  // Not 'ionicons/icons', from which screens take single icons: each of them would then load the whole set.
  const commonJs: Record<string, unknown> = await import('../../../../node_modules/ionicons/icons/index.js');
  const icons = commonJs['default'];
  const glyph = isDict(icons) && icons[camelCase(name)];
  return isString(glyph) ? glyph : undefined;
};

const fontawesome: IconSet = async (name) => {
  const { fas } = await import('@fortawesome/free-solid-svg-icons');
  const icon = fas[camelCase(`fa-${name}`)]?.icon;
  if (!icon) return undefined;
  const [width, height, , , paths] = icon;
  const drawing = [paths].flat().map((path) => `<path fill='currentColor' d='${path}'/>`);
  return `data:image/svg+xml;utf8,<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 ${width} ${height}'>${drawing.join('')}</svg>`;
};

const ICON_SETS: Record<string, IconSet | undefined> = { fontawesome };

export function findGlyph(library: string | undefined, name: string): Promise<string | undefined> {
  return (ICON_SETS[library ?? ''] ?? ionicons)(name);
}

function camelCase(name: string): string {
  return name.replace(/-(.)/g, (_, letter: string) => letter.toUpperCase());
}
