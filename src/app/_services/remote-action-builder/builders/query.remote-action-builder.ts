import type { RemoteActionBuilderContext } from '../remote-action-builder-context';
import { ServiceRemoteActionBuilder } from '../service-remote-action-builder';
import { GpsRemoteActionBuilderServiceStep } from '../steps/gps.service-step';

/** What the user looks for among all that the back end knows. */
export interface ServerQuery {
  servicejobs: boolean;
  branches: boolean;
  branchTypeIds: readonly number[];
  /** 0 for none. */
  zipCode: number;
  /** In kilometres around the device. Absent with a zip code. */
  radius?: number | undefined;
  term?: string | undefined;
  permanentJobs: boolean;
  poolJobs: boolean;
}

/** Searches the back end, which replies at once. */
export class QueryRemoteActionBuilder extends ServiceRemoteActionBuilder {
  constructor(context: RemoteActionBuilderContext, query: ServerQuery) {
    super(
      context,
      {
        endpoint: 'query',
        data: {
          sjobs: query.servicejobs,
          branches: query.branches,
          branchtypidstr: query.branchTypeIds.join(','),
          pcde: query.zipCode,
          mrad: query.radius,
          jobsearch: query.term?.trim(),
          searchpermsj: query.permanentJobs,
          searchblanksj: query.poolJobs,
        },
        cachable: false,
        fifo: false,
      },
      isAroundDevice(query) ? [new GpsRemoteActionBuilderServiceStep(context)] : [],
    );
  }
}

function isAroundDevice({ zipCode, radius = 0, term, branches }: ServerQuery): boolean {
  return !zipCode && (radius > 0 || (radius === 0 && (!term || branches)));
}
