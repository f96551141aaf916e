/*
 * Detaches a job from its tour stop and, given a target tour, hands the job and its goods over to
 * that tour and its employee.
 */
import type { Company } from '../data/company.ts';
import type { Job } from '../data/jobs.ts';
import { referenceTo } from '../data/reference.ts';
import type { Tour } from '../data/tours.ts';

/** Takes a job out of its stop, with its goods; a stop without jobs is none. */
export function moveJob(company: Company, job: Job, target?: Tour): void {
  const stop = company.tourStops.find(({ id }) => id === job.tourstop?.id);
  if (stop) {
    // Without job 7, '5_7_9' becomes '5_9'; the last job leaves an empty list, by which the stop
    // is dropped below.
    stop.sjidlist = stop.sjidlist
      .split('_')
      .filter((id) => id !== String(job.id))
      .join('_');
    company.tourStops = company.tourStops.filter(({ sjidlist }) => sjidlist);
  }
  delete job.tourstop;
  if (!target) return;
  job.tour = referenceTo(target);
  job.employee = target.employee;
  for (const item of [...company.orderItems, ...company.cargoItems]) {
    if (item.servicejob?.id === job.id) item.tour = job.tour;
  }
}
