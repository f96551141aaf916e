import type { ClientStateService } from '../../client-state/client-state.service';
import type { DbTarget } from '../../persistence/db-target';
import type { ServicejobsService } from '../../servicejobs/servicejobs.service';
import type { RemoteActionBuilderServiceStep } from '../remote-action-builder-service-step';
import type { RemoteActionDataValue } from '../../../_model/remote-action-data-value';

/** The job that the user is at, and whether a form has declared it finished. */
export class ServicejobIdRemoteActionBuilderServiceStep implements RemoteActionBuilderServiceStep {
  private isFinished = false;

  constructor(
    private readonly clientStateService: ClientStateService,
    private readonly servicejobsService: ServicejobsService,
    /** The request leaves the user at the job, as a break or a note does. */
    private readonly isStaying = false,
  ) {}

  async getDataValues(): Promise<RemoteActionDataValue[]> {
    this.isFinished = (await this.servicejobsService.getFinishWithNextServicejobStatusChange()) ?? false;
    const id = this.clientStateService.theState.value?.serviceJobId;
    if (!id) return [];
    const job = this.servicejobsService.getServiceJobById(id);
    const { kezId, objRef } = id;
    const label = [
      { key: 'longLabel', value: job?.label ?? '_undefined_' },
      { key: 'longLabelTranslate', value: false },
    ];
    const finish = this.isFinished ? [{ key: 'sjobfinish', value: true }] : [];
    if (kezId)
      return [
        { key: 'sjobid', value: kezId },
        ...label,
        { key: 'objId', value: kezId },
        { key: 'objRef', value: objRef },
        ...finish,
      ];
    const number = job?.getSecondaryKey();
    return [
      ...label,
      { key: 'sjobkey', value: number },
      { key: 'skey', value: number },
      { key: 'sobjref', value: objRef },
      { key: 'objRef', value: objRef },
      ...finish,
    ];
  }

  /** Up to the request that ends the work on the job: only that one makes it a finished job. Without a job any does. */
  async useUp(within: DbTarget): Promise<RemoteActionDataValue[]> {
    const isKept = this.isStaying && this.clientStateService.theState.value?.serviceJobId;
    if (this.isFinished && !isKept)
      await this.servicejobsService.setFinishWithNextServicejobStatusChange(false, within);
    return [];
  }
}
