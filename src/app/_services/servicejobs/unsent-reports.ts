import type { RemoteAction } from '../../_model/remote-action';
import { isDict } from '../../_util/functions/values';

/**
 * The downloaded jobs with what the back end had not heard yet: the order in which the driver visits the stops, and the
 * jobs that the user has given back. A download may come while they wait, and would take them back on the screen.
 */
export function withUnsentReports(jobs: unknown, reports: readonly RemoteAction[]): unknown {
  if (!Array.isArray(jobs)) return jobs;
  const places = new Map<unknown, unknown>();
  const givenBack = new Set<unknown>();
  for (const { endpoint, data } of reports) {
    if (endpoint === 'unassignservicejob') givenBack.add(data?.['sjobid']);
    if (endpoint !== 'reorderstops' || !Array.isArray(data?.['sjoblist'])) continue;
    for (const job of data['sjoblist'].filter(isDict)) places.set(job['id'], job['ordernumber']);
  }
  return jobs
    .filter((job) => !isDict(job) || !givenBack.has(job['id']))
    .map((job: unknown) =>
      isDict(job) && places.has(job['id']) ? { ...job, tourordernumber: places.get(job['id']) } : job,
    );
}
