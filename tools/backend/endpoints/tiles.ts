/*
 * Draws a map tile from the zoom, column and row in the path.
 */
import type { Endpoints } from '../endpoint.ts';
import { file, refuse } from '../reply.ts';
import { mapTile } from '../map-tile.ts';

/** "/tiles/<sub-domain>/<zoom>/<x>/<y>.png", open as on any map server. */
export const tileEndpoints: Endpoints = {
  'tiles/': {
    method: 'GET',
    open: true,
    answer: ({ rest }) => {
      const [, zoom, x, y] = /^\w+\/(\d+)\/(\d+)\/(\d+)\.png$/.exec(rest) ?? [];
      // The groups are texts, so zoom "0" passes; only a path that does not match ends here.
      if (!zoom) return refuse(404, `There is no tile ${rest}`);
      return file(mapTile(Number(zoom), Number(x), Number(y)), 'image/png');
    },
  },
};
