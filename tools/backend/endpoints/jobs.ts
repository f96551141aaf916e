import type { Endpoints } from '../endpoint.ts';
import { paged, whole } from './master-data.ts';

const emptyList = whole(() => []);

export const jobEndpoints: Endpoints = {
  syncnotourjobs: emptyList,
  ...Object.fromEntries(
    [
      'syncquickplannedjobswithbranches',
      'syncteamplannedjobswithbranches',
      'syncallopenjobs',
      'synctourjobswithbranches',
      'syncnotourjobswithbranches',
      'syncdailytourjobswithbranches',
      'syncopentourjobswithbranches',
      'syncconstantjobswithtourjobswithbranches',
      'synctodaystours',
      'syncactivetours',
      'synctourstimelimited',
    ].map((name) => [name, whole(() => ({}))]),
  ),
  synccargoitemtypes: paged(() => []),
  syncpintypes: paged(() => []),
  syncpins: paged(() => []),
  syncdeficiencytickets: whole(() => ({})),
  synctagstates: emptyList,
  syncperipherals: emptyList,
  requireduseractions: emptyList,
  syncjobsections: paged(() => []),
  syncmaterialdemandinfo: whole(() => ({
    materialdemands: [],
    materialdemandpositions: [],
    materialdeliveries: [],
  })),
  syncextfiles: paged(() => []),
  'v2/syncmaterial': whole(() => ({ materials: [] })),
};
