import type { Servicejob } from '../../../_model/servicejob';
import type { RemoteActionBuilderContext } from '../remote-action-builder-context';
import { ServiceRemoteActionBuilder } from '../service-remote-action-builder';
import { GpsRemoteActionBuilderServiceStep } from '../steps/gps.service-step';

/** Makes the user the one who does the job. The reply may name an action to run. */
export class JobAssignRemoteActionBuilder extends ServiceRemoteActionBuilder {
  constructor(context: RemoteActionBuilderContext, job: Servicejob) {
    super(context, { endpoint: 'jobassign', data: { jobid: job.id.kezId }, cachable: false, fifo: false }, [
      new GpsRemoteActionBuilderServiceStep(context),
    ]);
  }
}
