import { picture, type Colour } from './files.ts';

const SIZE = 256;
/** Places are counted in the pixels of this zoom level, so that every level shows the same country. */
const FINEST_ZOOM = 19;

const LAND: Colour = [242, 239, 233];
const WOOD: Colour = [205, 226, 190];
const WATER: Colour = [160, 200, 225];

interface Road {
  /** Between two of them. */
  spacing: number;
  /** Half of it, on the screen. */
  width: number;
  colour: Colour;
}

const ROADS: readonly Road[] = [
  { spacing: 2 ** 18, width: 3, colour: [226, 125, 110] },
  { spacing: 2 ** 15, width: 2.5, colour: [247, 190, 115] },
  { spacing: 2 ** 12, width: 2, colour: [250, 225, 140] },
  { spacing: 2 ** 9, width: 2, colour: [255, 255, 255] },
];
const LEAST_SPACING_ON_SCREEN = 28;

/** A made-up country of bent roads, rivers and woods: enough to see where a map is and how it moves. */
export function mapTile(zoom: number, tileX: number, tileY: number): Buffer {
  const scale = 2 ** (FINEST_ZOOM - zoom);
  const roads = ROADS.filter(({ spacing }) => spacing / scale >= LEAST_SPACING_ON_SCREEN);
  return picture(SIZE, SIZE, (pixelX, pixelY) => {
    const x = (tileX * SIZE + pixelX) * scale;
    const y = (tileY * SIZE + pixelY) * scale;
    const bentX = x + 900 * Math.sin(y / 5000) + 9000 * Math.sin(y / 70_000);
    const bentY = y + 700 * Math.sin(x / 6000) + 8000 * Math.sin(x / 90_000);
    const road = roads.find(
      ({ spacing, width }) => Math.min(toNearest(bentX, spacing), toNearest(bentY, spacing)) < width * scale,
    );
    if (road) return road.colour;
    if (toNearest(bentY + bentX / 3 + 30_000, 2 ** 19) < 900 + scale) return WATER;
    return isWood(Math.floor(bentX / 2 ** 15), Math.floor(bentY / 2 ** 15)) ? WOOD : LAND;
  });
}

function toNearest(place: number, spacing: number): number {
  const rest = place % spacing;
  return Math.min(rest, spacing - rest);
}

function isWood(column: number, row: number): boolean {
  return Math.sin(column * 12.9898 + row * 78.233) > 0.7;
}
