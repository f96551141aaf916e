/*
 * Serves the job downloads, the job search and the taking over of a job. Many download names share
 * one builder and differ only in whether tours come along. All of them read the company's data at
 * the time of the call, so a job assigned through "jobassign" shows up changed in the next
 * download.
 */
import { billPositions, billsOfQuantities } from '../data/bills-of-quantities.ts';
import type { Company } from '../data/company.ts';
import { LOGIN_EMPLOYEE_ID } from '../data/employees.ts';
import { formDefinitions } from '../data/forms.ts';
import { STATUS, type Job } from '../data/jobs.ts';
import { reasons } from '../data/kinds.ts';
import { reference } from '../data/reference.ts';
import { tagTemplateElements, tagTemplates } from '../data/tags.ts';
import { isOwn } from '../data/tours.ts';
import type { Call, Endpoint, Endpoints } from '../endpoint.ts';
import { json } from '../reply.ts';
import { idsOf, textOf } from '../values.ts';
import { ofJobs, paged, whole } from './lists.ts';

/** From this level on the sections have a download of their own. */
const LEVEL_OF_JOB_SECTIONS = 5;

/** The login user's jobs, and those that the app asks for by their numbers, such as favourites. */
function ownJobs({ jobs }: Company, { body }: Call, withTours: boolean): Job[] {
  const asked = idsOf(body.requestingAdditionalSjobs);
  // A job asked for by number comes along whoever has it, even when it is on a tour. For the
  // user's own jobs, those on a tour are held back unless the download has tours.
  return jobs.filter((job) => asked.has(job.id) || (isOwn(job) && (withTours || !job.tour)));
}

function jobDownload(withTours: boolean): Endpoint {
  return {
    answer: (call, { company, apiLevel }) => {
      const tours = company.tours.filter(isOwn);
      const tourIds = new Set(tours.map(({ id }) => id));
      // A record without a tour is looked up as 0, which matches nothing unless a tour has that
      // id.
      const ofOwnTour = ({ tour }: { tour?: { id: number } }) => tourIds.has(tour?.id ?? 0);
      // Spreading `false` adds no keys, so a download without tours lacks the four tour lists
      // altogether instead of sending them empty. In the same way level 4 still gets "jobsections"
      // here, and level 5 does not.
      return json({
        ...(withTours && {
          cargoitems: company.cargoItems.filter(ofOwnTour),
          orderitems: company.orderItems.filter(ofOwnTour),
        }),
        reasons,
        dynforms: formDefinitions,
        ...(withTours && { tours, tourStops: company.tourStops.filter(ofOwnTour) }),
        empjobmapping: company.crews,
        billofquantities: billsOfQuantities,
        billofquantitiespositions: billPositions,
        ...(apiLevel < LEVEL_OF_JOB_SECTIONS && { jobsections: company.jobSections }),
        tagtemplates: tagTemplates,
        tagtemplateselements: tagTemplateElements,
        jobs: ownJobs(company, call, withTours),
      });
    },
  };
}

/** The search knows all jobs by their texts; permanent and unassigned ones only when they are asked for. */
function search(company: Company, { body }: Call) {
  const text = textOf(body.jobsearch).toLowerCase();
  const place = textOf(body.pcde || '');
  // The status is compared by order, so everything from `finished` upwards is left out. Job and
  // branch label are joined by a space, which lets a search text run across both.
  const found = company.jobs.filter(
    (job) =>
      job.status < STATUS.finished &&
      `${job.label} ${job.branch.label}`.toLowerCase().includes(text) &&
      String(job.pcdecity).includes(place) &&
      (body.searchpermsj || !job.ispermanentjob) &&
      (body.searchblanksj || job.employee),
  );
  return { jobs: found, branches: [] };
}

export const jobEndpoints: Endpoints = {
  syncnotourjobs: whole((company, call) => ownJobs(company, call, false)),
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
  syncjobsections: paged(({ jobSections }, { body }) =>
    ofJobs(jobSections, ({ servicejob }) => servicejob.id, body.sjoblist),
  ),

  query: whole(search),
  jobassign: whole((company, { body }) => {
    // The id may arrive as text or as a number; converting it makes both fit the strict
    // comparison.
    const job = company.jobs.find(({ id }) => id === Number(body.jobid));
    // An unknown job is answered with an empty object and status 200, not with an error.
    if (!job) return {};
    // This changes the job in the company's own list, not a copy.
    job.employee = reference(company.employees, LOGIN_EMPLOYEE_ID);
    job.status = STATUS.assigned;
    return { action: 'snc_jobs' };
  }),
};
