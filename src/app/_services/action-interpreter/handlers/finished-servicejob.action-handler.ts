/*
 * Removes a job, named by its id in the action's parameters, from the device together with its
 * employee mapping. A job that the app is busy with is kept, and one that is not there is only
 * logged; both cases end without an error.
 */
import { Injectable } from '@angular/core';
import { KEZObject } from '../../../_model/kez-object';
import { ClientStateService } from '../../client-state/client-state.service';
import { EmpJobMappingsService } from '../../emp-job-mapping/emp-job-mappings.service';
import { LoggingService } from '../../logging/logging.service';
import { ServicejobsService } from '../../servicejobs/servicejobs.service';
import { ActionHandler, ActionParams } from '../action-handler';

const NAME = 'FinishedServicejobActionHandler';

/** Somebody else has finished a job, as the server says: the device need not show it any longer. */
@Injectable({ providedIn: 'root' })
export class FinishedServicejobActionHandler implements ActionHandler {
  constructor(
    private readonly logger: LoggingService,
    private readonly clientState: ClientStateService,
    private readonly servicejobs: ServicejobsService,
    private readonly mappings: EmpJobMappingsService,
  ) {}

  async executeAction(params: ActionParams): Promise<void> {
    const id = { kezId: Number(params?.['objid']), objRef: 'kez/ServiceJob' };
    const state = this.clientState.theState.value;
    // Three places can hold a job in use: the current one, the target one and the one at work. A
    // match with any of them blocks the removal.
    const current = [state?.serviceJobId, state?.targetServiceJobId, this.clientState.jobAtWorkId];
    if (current.some((job) => KEZObject.equals(job, id))) {
      this.logger.warn(NAME, 'cannot remove closed servicejob, as it is the current sjob of the app');
      return;
    }
    const job = this.servicejobs.getServiceJobById(id);
    if (!job) {
      this.logger.warn(NAME, 'cannot remove closed servicejob, as it is not available in the app', id);
      return;
    }
    // The mapping goes first: if its removal fails, the job itself stays.
    await this.mappings.removeEmpJobMapping(job);
    await this.servicejobs.removeServicejob(job);
    this.logger.log(NAME, 'Successfully removed sjob', id.kezId, job.label);
  }
}
