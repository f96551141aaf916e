import type { RemoteAction } from '../../_model/remote-action';
import { dictsIn, isDict } from '../../_util/functions/values';
import { flaggedValue, FORMPI_PAYMENT } from '../post-processors/post-processor';
import { cashOfJobs } from './cash-of-jobs';

/**
 * The downloaded jobs with what the back end had not heard yet: the order in which the driver visits the stops, the cash
 * that was taken, and the jobs that the user has given back. A download may come while they wait, and would take them back
 * on the screen.
 */
export function withUnsentReports(jobs: unknown, reports: readonly RemoteAction[]): unknown {
  if (!Array.isArray(jobs)) return jobs;
  const changes = new Map<unknown, Record<string, unknown>>();
  const change = (id: unknown, members: object) => changes.set(id, { ...changes.get(id), ...members });
  const givenBack = new Set<unknown>();
  for (const { endpoint, data } of reports) {
    if (endpoint === 'unassignservicejob') givenBack.add(data?.['sjobid']);
    if (endpoint === 'reorderstops')
      for (const { id, ordernumber } of dictsIn(data?.['sjoblist']))
        change(id, { tourordernumber: ordernumber });
    if (endpoint === 'dynform')
      for (const [id, paidamtcash] of cashOfJobs(paymentsIn(data))) change(id, { paidamtcash });
  }
  return jobs
    .filter((job) => !isDict(job) || !givenBack.has(job['id']))
    .map((job: unknown) => (isDict(job) ? { ...job, ...changes.get(job['id']) } : job));
}

/** Of a submitted form. */
function paymentsIn(data: RemoteAction['data']): Record<string, unknown>[] {
  const options = data?.['options'];
  const rawData = isDict(options) ? options['rawData'] : undefined;
  const formData = isDict(rawData) ? rawData['formdata'] : undefined;
  return isDict(formData) && formData[FORMPI_PAYMENT] ? dictsIn(flaggedValue(formData, FORMPI_PAYMENT)) : [];
}
