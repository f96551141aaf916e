import { KEZObject } from '../../../_model/kez-object';
import { ServicejobStatus } from '../../../_model/servicejob';
import type { ClientStateService } from '../../client-state/client-state.service';
import type { DbTarget } from '../../persistence/db-target';
import type { ServicejobFinish, ServicejobsService } from '../../servicejobs/servicejobs.service';
import type { RemoteActionBuilderServiceStep } from '../remote-action-builder-service-step';
import type { RemoteActionDataValue } from '../../../_model/remote-action-data-value';

/** The job that the user is at, and whether a form has declared it finished. */
export class ServicejobIdRemoteActionBuilderServiceStep implements RemoteActionBuilderServiceStep {
  private finish: ServicejobFinish | undefined;
  private isFinished = false;

  constructor(
    private readonly clientStateService: ClientStateService,
    private readonly servicejobsService: ServicejobsService,
    private readonly leavesJob: boolean,
  ) {}

  async getDataValues(): Promise<RemoteActionDataValue[]> {
    const id = this.clientStateService.theState.value?.serviceJobId;
    const mark = await this.servicejobsService.getFinishWithNextServicejobStatusChange();
    this.finish = mark && { job: id, ...mark };
    if (!id) return [];
    const isUnheard = this.leavesJob || this.finish?.isReported === false;
    this.isFinished = isUnheard && KEZObject.equals(this.finish?.job, id);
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

  /** The first request about the job tells it, and the one that leaves the job once more: only that one ends it. */
  async useUp(within: DbTarget): Promise<RemoteActionDataValue[]> {
    const { finish, isFinished, leavesJob, servicejobsService } = this;
    if (!finish || !(isFinished || leavesJob)) return [];
    if (isFinished && leavesJob)
      await servicejobsService.updateStatusOfServicejob(finish.job, ServicejobStatus.STATUS_FINISHED, within);
    const left = leavesJob ? undefined : { ...finish, isReported: true };
    await servicejobsService.setFinishWithNextServicejobStatusChange(left, within);
    return [];
  }
}
