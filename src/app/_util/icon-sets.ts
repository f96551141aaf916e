import { isDict, isString } from './functions/values';

/** Gives a glyph of one published icon set as the address of its picture; nothing for a name it does not have. */
type IconSet = (name: string) => Promise<string | undefined>;

// Menus and label formats name any glyph, so each set comes whole, with the first icon that is drawn from it. It
// is then there without a network, too, unlike a file per glyph.

const ionicons: IconSet = async (name) => {
  // Not 'ionicons/icons', from which screens take single icons: each of them would then load the whole set.
  const commonJs: Record<string, unknown> = await import('../../../node_modules/ionicons/icons/index.js');
  const icons = commonJs['default'];
  const glyph = isDict(icons) && icons[camelCase(name)];
  return isString(glyph) ? glyph : undefined;
};

/** What a glyph of the solid icon set is drawn from. */
export interface SolidShape {
  readonly width: number;
  readonly height: number;
  readonly paths: readonly string[];
}

/** For a drawing of one's own; `kez-icon` shows the glyph as it is. */
export async function findSolidShape(name: string): Promise<SolidShape | undefined> {
  const { fas } = await import('@fortawesome/free-solid-svg-icons');
  const icon = fas[camelCase(`fa-${name}`)]?.icon;
  if (!icon) return undefined;
  const [width, height, , , paths] = icon;
  return { width, height, paths: [paths].flat() };
}

const fontawesome: IconSet = async (name) => {
  const shape = await findSolidShape(name);
  if (!shape) return undefined;
  const drawing = shape.paths.map((path) => `<path fill='currentColor' d='${path}'/>`);
  return `data:image/svg+xml;utf8,<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 ${shape.width} ${shape.height}'>${drawing.join('')}</svg>`;
};

const ICON_SETS: Record<string, IconSet | undefined> = { fontawesome };

export function findGlyph(library: string | undefined, name: string): Promise<string | undefined> {
  return (ICON_SETS[library ?? ''] ?? ionicons)(name);
}

function camelCase(name: string): string {
  return name.replace(/-(.)/g, (_, letter: string) => letter.toUpperCase());
}
