import type { Servicejob } from '../../_model/servicejob';
import { toText } from '../../_util/functions/values';

/** The jobs of the stop at which a form is opened. The office may change them at any time: the form keeps these. */
export interface StopJobs {
  readonly all: readonly Servicejob[];
  /** Those whose goods the form reports. */
  readonly due: readonly Servicejob[];
}

/** Without those of an earlier visit. At a stop that is done, all of them. */
export function jobsOfVisit(all: readonly Servicejob[]): readonly Servicejob[] {
  const open = all.filter(({ isJobFinished }) => !isJobFinished);
  return open.length ? open : all;
}

/**
 * The form for a job that has joined must not report the goods of the others again. Where none is left to report, it is a
 * further one for all of them.
 * @param reported the ids of those for which the form was submitted before
 * @param begun the ids of those for which the user has entered something into this one. With it, no others are taken again
 */
export function dueJobs(
  all: readonly Servicejob[],
  reported: readonly string[],
  begun: readonly string[] | undefined,
): readonly Servicejob[] {
  const jobs = jobsOfVisit(all);
  const due = all.filter((job) => {
    const [isNew, isBegun] = [!reported.includes(idOfJob(job)), begun?.includes(idOfJob(job))];
    // The office may finish a job whose goods the driver has entered.
    return jobs.includes(job) ? isNew || isBegun : isNew && isBegun;
  });
  return due.length || begun ? due : jobs;
}

export function idOfJob(job: Servicejob): string {
  return toText(job.getKezId());
}
