/*
 * Serves the goods side of the app: cargo item types, material demand and articles.
 */
import { ARTICLES_ON_THE_MOVE } from '../data/articles.ts';
import { cargoItemTypes } from '../data/cargo.ts';
import { materialDemandInfo } from '../data/material-demands.ts';
import type { Endpoints } from '../endpoint.ts';
import { json } from '../reply.ts';
import { idsOf } from '../values.ts';
import { paged, whole } from './lists.ts';

export const goodsEndpoints: Endpoints = {
  synccargoitemtypes: paged(() => cargoItemTypes),
  syncmaterialdemandinfo: whole(({ articles }, { body }) =>
    materialDemandInfo(articles.list, idsOf(body.sjoblist)),
  ),
  'v2/syncmaterial': {
    answer: ({ body }, { company: { articles }, pager }) => {
      // Without a time stamp the app gets the full list and nothing to delete.
      const { changed, deleted } = body.lastSyncTstamp
        ? articles.since(Number(body.lastSyncTstamp))
        : { changed: articles.list, deleted: [] };
      // Only the materials are paged; the deleted ids all go out with this first page.
      return json({
        materials: pager.first(changed),
        deletedIds: deleted,
        materialsonthemove: ARTICLES_ON_THE_MOVE,
      });
    },
  },
};
