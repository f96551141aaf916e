import { MapApp } from '../../_platform/map-apps/map-apps';

/** Where a map app shall lead the user. */
export interface NavigationTarget {
  name?: string | undefined;
  /** Degrees. */
  coords?: { latitude: number; longitude: number };
  /** Searched for when there are no coordinates. */
  addr?: string;
}

/** The part of a link that tells the app the destination. Satellite pictures, since users look for entrances. */
export const MAP_QUERIES: Record<MapApp, (target: NavigationTarget) => string> = {
  [MapApp.APPLE]: ({ name, coords, addr }) =>
    [
      ...(coords ? [`ll=${pair(coords)}`, ...(name ? [`q=${encode(name)}`] : [])] : [`q=${encode(addr)}`]),
      't=h',
      'dirflg=g',
    ].join('&'),
  [MapApp.GOOGLE]: ({ name, coords, addr }) => {
    const destination = coords ? pair(coords) + (name ? `(${encode(name)})` : '') : encode(addr);
    return `daddr=${destination}&lyrs=y`;
  },
};

function pair({ latitude, longitude }: { latitude: number; longitude: number }): string {
  return `${latitude},${longitude}`;
}

/** Brackets, too: they enclose the name. */
function encode(text = ''): string {
  return encodeURIComponent(text).replaceAll('(', '%28').replaceAll(')', '%29');
}
