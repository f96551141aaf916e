import type { DbTarget } from '../../persistence/db-target';
import type { ServicejobsService } from '../../servicejobs/servicejobs.service';
import type { RemoteActionBuilderServiceStep } from '../remote-action-builder-service-step';
import type { RemoteActionDataValue } from '../../../_model/remote-action-data-value';

/** A form of the stop has said that nothing could be delivered: perhaps one that is submitted in the same transaction. */
export class NotDeliveredRemoteActionBuilderServiceStep implements RemoteActionBuilderServiceStep {
  constructor(private readonly servicejobsService: ServicejobsService) {}

  async getDataValues(): Promise<RemoteActionDataValue[]> {
    return [];
  }

  async useUp(within: DbTarget): Promise<RemoteActionDataValue[]> {
    if (!(await this.servicejobsService.getTourJobStatusEndNotDelivered(within))) return [];
    await this.servicejobsService.setNextTourJobEndNotDelivered(false, within);
    return [{ key: 'notdelivered', value: true }];
  }
}
