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

  /** One request tells it, whether or not it names a job. */
  async useUp(within: DbTarget): Promise<RemoteActionDataValue[]> {
    if (this.isFinished) await this.servicejobsService.setFinishWithNextServicejobStatusChange(false, within);
    return [];
  }
}
