import { KEZObject } from '../../_model/kez-object';
import type { KEZObjectId } from '../../_model/kez-object-id';
import { Servicejob, ServicejobStatus } from '../../_model/servicejob';
import { sortedByText } from '../../_util/functions/sorted-by-text';

/** Where planners say who does what: the jobs of today, those that are never done, and the user's favourites. */
export function plannedSelection(
  planned: readonly Servicejob[],
  all: readonly Servicejob[],
  favourites: readonly KEZObjectId[],
): Servicejob[] {
  const jobs = [...planned.filter((job) => !job.ispermanentjob), ...all.filter((job) => job.ispermanentjob)];
  for (const id of favourites) {
    const favourite = all.find((job) => KEZObject.equals(job.id, id));
    if (favourite && !jobs.some((job) => KEZObject.equals(job.id, id))) jobs.push(favourite);
  }
  return jobs;
}

export interface JobFilter {
  hideFinished: boolean;
  /** The user is there already. */
  without: KEZObjectId | undefined;
}

/** Those that the user may pick, by name. */
export function selectableServicejobs(
  jobs: readonly Servicejob[],
  { hideFinished, without }: JobFilter,
): Servicejob[] {
  const selectable = jobs.filter(
    (job) =>
      !job.loadedByDeficiencyTicket &&
      !(hideFinished && job.status === ServicejobStatus.STATUS_FINISHED) &&
      !(without && isSameId(job.id, without)),
  );
  return sortedByText(selectable, ({ label }) => label);
}

/** Stricter than `KEZObject.equals`. */
function isSameId(a: KEZObjectId, b: KEZObjectId): boolean {
  return (
    (a.kezId ?? undefined) === (b.kezId ?? undefined) &&
    (a.secondaryId ?? undefined) === (b.secondaryId ?? undefined)
  );
}
