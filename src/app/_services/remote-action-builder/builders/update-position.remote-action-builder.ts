import { Branch } from '../../../_model/branch';
import { Servicejob } from '../../../_model/servicejob';
import type { BranchesService } from '../../branches/branches.service';
import type { ServicejobsService } from '../../servicejobs/servicejobs.service';
import type { RemoteActionBuilderContext } from '../remote-action-builder-context';
import { ServiceRemoteActionBuilder } from '../service-remote-action-builder';
import { GpsRemoteActionBuilderServiceStep } from '../steps/gps.service-step';

interface Services {
  readonly branchesService: BranchesService;
  readonly servicejobsService: ServicejobsService;
}

/** Corrects where a job or branch is, also on this device. */
export class UpdatePositionRemoteActionBuilder extends ServiceRemoteActionBuilder {
  constructor(
    context: RemoteActionBuilderContext,
    { branchesService, servicejobsService }: Services,
    object: Branch | Servicejob,
    latitude: number,
    longitude: number,
  ) {
    const { kezId, secondaryId, objRef } = object.id;
    super(
      context,
      {
        endpoint: 'updateposition',
        data: { objid: kezId, secondaryobjid: secondaryId, objref: objRef, lat: latitude, long: longitude },
        cachable: true,
        fifo: false,
        shortLabel: 'UPDATE-POSITION-REMOTEACTION.RA.LABEL.SHORT',
        shortLabelTranslate: true,
        longLabel: object.displayLabel,
        longLabelTranslate: false,
      },
      [new GpsRemoteActionBuilderServiceStep(context)],
      async (_data, _action, within) => {
        const { validlatitude, validlongitude, geodataisaddresspreciseormanual, geodataismanual } = object;
        const before = { validlatitude, validlongitude, geodataisaddresspreciseormanual, geodataismanual };
        const corrected = {
          validlatitude: latitude,
          validlongitude: longitude,
          geodataisaddresspreciseormanual: true,
          geodataismanual: true,
        };
        // The map goes on showing this object, which may be older than the stored one.
        within.afterRollback(() => Object.assign(object, before));
        Object.assign(object, corrected);
        if (object instanceof Branch) {
          const branch = branchesService.getBranchById(object.id)?.copy();
          if (branch) await branchesService.updateBranch(Object.assign(branch, corrected), within);
        } else {
          const job = servicejobsService.getServiceJobById(object.id, within)?.copy();
          if (job) await servicejobsService.updateServicejob(Object.assign(job, corrected), within);
        }
      },
    );
  }
}
