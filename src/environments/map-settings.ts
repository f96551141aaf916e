/** Where the map comes from: made up, replace it before you ship. */
export const MAP_SETTINGS = {
  /** {s} stands for one of the sub-domains a, b and c, {z} for the zoom level, {x} and {y} for the tile. */
  tiles: 'https://{s}.tiles.noxtalvo.example/{z}/{x}/{y}.png',
  /** Whom the map's owner wants to see named on it. */
  attribution: '© Nox Talvo',
  /** Shown until there is something to show: latitude and longitude. */
  startCentre: [47.5596, 7.5886] as [number, number],
};
