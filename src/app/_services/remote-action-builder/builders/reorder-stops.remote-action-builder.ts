import type { Servicejob } from '../../../_model/servicejob';
import type { PostGenerate } from '../generic-remote-action-builder';
import type { RemoteActionBuilderContext } from '../remote-action-builder-context';
import { ServiceRemoteActionBuilder } from '../service-remote-action-builder';

/** Tells in which order the driver visits the stops of a tour. */
export class ReorderStopsRemoteActionBuilder extends ServiceRemoteActionBuilder {
  /** @param jobs with their places, in the order in which the server learns of them */
  constructor(
    context: RemoteActionBuilderContext,
    jobs: readonly (readonly [Servicejob, number | undefined])[],
    tourName: string,
    changeDevice: PostGenerate,
  ) {
    super(
      context,
      {
        endpoint: 'reorderstops',
        data: { sjoblist: jobs.map(([job, ordernumber]) => ({ id: job.getKezId(), ordernumber })) },
        cachable: true,
        fifo: true,
        authenticationRequired: true,
        shortLabel: 'PAGE.DAYPROTOCOL.REORDER.RA.SHORT',
        shortLabelTranslate: true,
        longLabel: tourName,
        longLabelTranslate: false,
      },
      [],
      changeDevice,
    );
  }
}
