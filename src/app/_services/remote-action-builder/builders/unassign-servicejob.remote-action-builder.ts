import type { Servicejob } from '../../../_model/servicejob';
import type { RemoteActionBuilderContext } from '../remote-action-builder-context';
import { ServiceRemoteActionBuilder } from '../service-remote-action-builder';

/** Gives a job back that the user does not do. */
export class UnassignServicejobRemoteActionBuilder extends ServiceRemoteActionBuilder {
  constructor(context: RemoteActionBuilderContext, job: Servicejob) {
    const { kezId, objRef } = job.id;
    const key = job.getSecondaryKey();
    super(context, {
      endpoint: 'unassignservicejob',
      data: { sjobid: kezId, sjobkey: key, skey: key, sobjref: objRef, objRef, objId: kezId },
      cachable: true,
      fifo: true,
      shortLabel: 'UNASSIGN-SERVICEJOB-REMOTE-ACTION-BUILDER.RA.SHORT.LABEL',
      shortLabelTranslate: true,
      longLabel: job.label,
      longLabelTranslate: false,
    });
  }
}
