/*
 * Serves files, images, pins, tag states and tickets out of the company data. Lists that depend on
 * jobs are narrowed to the numbers the device sends in sjoblist.
 */
import { pinTypes } from '../data/pins.ts';
import { isOwn } from '../data/tours.ts';
import type { Endpoints } from '../endpoint.ts';
import { png } from '../files.ts';
import { file, refuse } from '../reply.ts';
import { signedDriveLog } from '../reports.ts';
import { idsOf } from '../values.ts';
import { ofJobs, paged, whole } from './lists.ts';

const CONTENT_TYPES: Readonly<Record<string, string>> = {
  pdf: 'application/pdf',
  png: 'image/png',
  jpg: 'image/jpeg',
};

export const documentEndpoints: Endpoints = {
  syncextfiles: paged(({ extFiles }) => extFiles.map(({ record }) => record)),
  'downloadextfile/': {
    answer: ({ rest }, { company }) => {
      // The signed drive log is not part of extFiles, so it is added for the search. The rest of
      // the address is text and has to become a number to match an id.
      const found = [...company.extFiles, signedDriveLog].find(({ record }) => record.id === Number(rest));
      if (!found) return refuse(404, `There is no file ${rest}`);
      return file(found.content, CONTENT_TYPES[found.record.fileextension] ?? 'application/octet-stream');
    },
  },
  'image/': { method: 'GET', answer: ({ rest }) => file(png(rest), 'image/png') },

  syncpintypes: paged(() => pinTypes),
  syncpins: paged(({ pins, extFiles }, { body }) => {
    // A pin only knows its file, so its job is found through the owner of that file.
    const ownerOf = new Map(extFiles.map(({ record }) => [record.id, record.ownerid]));
    return ofJobs(pins, ({ extfileid }) => ownerOf.get(extfileid), body.sjoblist);
  }),
  synctagstates: whole(({ tagStates }, { body }) =>
    ofJobs(tagStates, ({ ownerid }) => ownerid, body.sjoblist),
  ),

  /** Tickets that wait for the login user come also without their job on the device; it comes along then. */
  syncdeficiencytickets: whole(({ tickets, jobs }, { body }) => {
    const known = idsOf(body.sjoblist);
    const sent = tickets.filter(
      ({ owner, assignee }) => known.has(owner.id) || isOwn({ employee: assignee }),
    );
    // Collects the jobs of sent tickets that the device did not name. As a set it holds a job
    // once, even if several tickets belong to it.
    const missing = new Set(sent.map(({ owner }) => owner.id).filter((id) => !known.has(id)));
    return { deficiencytickets: sent, servicejobs: jobs.filter(({ id }) => missing.has(id)) };
  }),
};
