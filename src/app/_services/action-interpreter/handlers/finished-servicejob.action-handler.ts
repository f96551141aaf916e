import { Injectable } from '@angular/core';
import { KEZObject } from '../../../_model/kez-object';
import { AppParameterService } from '../../app-parameter/app-parameter.service';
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
    private readonly parameters: AppParameterService,
  ) {}

  async executeAction(params: ActionParams): Promise<void> {
    const id = { kezId: Number(params?.['objid']), objRef: 'kez/ServiceJob' };
    const state = this.clientState.theState.value;
    // Where each action names its object, no job is at work: the end of a break leaves one behind that nothing clears.
    const isObjectBased = this.parameters.appParameters$.value?.getBooleanParameter('kezmc.objectbased');
    const atWork = isObjectBased ? undefined : state?.jobAtWorkId;
    if ([state?.serviceJobId, state?.targetServiceJobId, atWork].some((job) => KEZObject.equals(job, id))) {
      this.logger.warn(NAME, 'cannot remove closed servicejob, as it is the current sjob of the app');
      return;
    }
    const job = this.servicejobs.getServiceJobById(id);
    if (!job) {
      this.logger.warn(NAME, 'cannot remove closed servicejob, as it is not available in the app', id);
      return;
    }
    await this.mappings.removeEmpJobMapping(job);
    await this.servicejobs.removeServicejob(job);
    this.logger.log(NAME, 'Successfully removed sjob', id.kezId, job.label);
  }
}
