import type { Servicejob } from '../../_model/servicejob';

/**
 * The same job under the id that the back end gives it now. It is known by the number that the device gave to the job,
 * which the back end may have made its own.
 */
export function takenOver(job: Servicejob, jobs: readonly Servicejob[]): Servicejob | undefined {
  const number = job.appaccountingnumber;
  if (!number) return undefined;
  return jobs.find(
    (other) =>
      other !== job &&
      !other.isLocal() &&
      (other.appaccountingnumber === number || other.accountingnumber === number),
  );
}
