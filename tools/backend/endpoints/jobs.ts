import {
  deficiencyTickets,
  extFiles,
  pins,
  pinTypes,
  tagStates,
  tagTemplateElements,
  tagTemplates,
} from '../data/documents.ts';
import { forms } from '../data/forms.ts';
import {
  billPositions,
  billsOfQuantities,
  cargoItems,
  cargoItemTypes,
  materialDemandInfo,
  materials,
  materialsOnTheMove,
  orderItems,
} from '../data/goods.ts';
import { reasons } from '../data/kinds.ts';
import { crews, jobSections, poolJobs, serviceJobs, tourJobs, tours, tourStops } from '../data/work.ts';
import type { Endpoint, Endpoints } from '../endpoint.ts';
import { json } from '../reply.ts';
import { idsOf, paged, whole } from './lists.ts';

/** From this level on the sections have a download of their own. */
const LEVEL_OF_JOB_SECTIONS = 5;

function jobDownload(withTours: boolean): Endpoint {
  return {
    answer: (_call, { apiLevel }) =>
      json({
        reasons,
        dynforms: forms,
        empjobmapping: crews(),
        billofquantities: billsOfQuantities,
        billofquantitiespositions: billPositions,
        tagtemplates: tagTemplates,
        tagtemplateselements: tagTemplateElements,
        ...(apiLevel < LEVEL_OF_JOB_SECTIONS && { jobsections: jobSections() }),
        ...(withTours && {
          tours: tours(),
          tourStops: tourStops(),
          cargoitems: cargoItems(),
          orderitems: orderItems(),
        }),
        jobs: withTours ? [...serviceJobs(), ...tourJobs()] : serviceJobs(),
      }),
  };
}

/** The records that belong to one of the jobs that the app says it has. */
function ofJobs<T>(records: readonly T[], jobOf: (record: T) => number | undefined, sjoblist: unknown): T[] {
  const jobs = idsOf(sjoblist);
  return records.filter((record) => jobs.has(jobOf(record) ?? 0));
}

export const jobEndpoints: Endpoints = {
  syncnotourjobs: whole(serviceJobs),
  syncquickplannedjobswithbranches: jobDownload(false),
  syncteamplannedjobswithbranches: jobDownload(false),
  syncallopenjobs: jobDownload(false),
  synctourjobswithbranches: jobDownload(true),
  syncnotourjobswithbranches: jobDownload(false),
  syncdailytourjobswithbranches: jobDownload(true),
  syncopentourjobswithbranches: jobDownload(true),
  syncconstantjobswithtourjobswithbranches: jobDownload(true),
  synctodaystours: jobDownload(true),
  syncactivetours: jobDownload(true),
  synctourstimelimited: jobDownload(true),

  syncjobsections: paged((_company, { body }) =>
    ofJobs(jobSections(), (section) => section.servicejob.id, body.sjoblist),
  ),
  syncpintypes: paged(() => pinTypes),
  syncpins: paged((_company, { body }) =>
    ofJobs(pins(), (pin) => extFiles.find(({ id }) => id === pin.extfileid)?.ownerid, body.sjoblist),
  ),
  syncdeficiencytickets: whole((_company, { body }) => ({
    deficiencytickets: ofJobs(deficiencyTickets(), (ticket) => ticket.owner.id, body.sjoblist),
    servicejobs: [],
  })),
  synctagstates: whole((_company, { body }) => ofJobs(tagStates, (state) => state.ownerid, body.sjoblist)),
  syncextfiles: paged(() => extFiles),

  synccargoitemtypes: paged(() => cargoItemTypes),
  syncmaterialdemandinfo: whole((_company, { body }) => {
    const info = materialDemandInfo();
    const demands = ofJobs(info.materialdemands, (demand) => demand.servicejob.id, body.sjoblist);
    return demands.length
      ? info
      : { materialdemands: [], materialdemandpositions: [], materialdeliveries: [] };
  }),
  'v2/syncmaterial': {
    // The articles never change, so who has them once needs nothing more.
    answer: ({ body }, { pager }) =>
      json({
        materials: body.lastSyncTstamp ? [] : pager.first(materials),
        deletedIds: [],
        materialsonthemove: materialsOnTheMove,
      }),
  },

  query: whole((_company, { body }) => {
    const text = typeof body.jobsearch === 'string' ? body.jobsearch.toLowerCase() : '';
    const found = [...serviceJobs(), ...poolJobs()].filter(({ label }) => label.toLowerCase().includes(text));
    return { jobs: found, branches: [] };
  }),
  jobassign: { answer: () => json({ procstate: 'OK' }) },
};
