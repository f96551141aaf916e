import type { DbTarget } from '../../persistence/db-target';
import type { ServicejobsService } from '../../servicejobs/servicejobs.service';
import type { RemoteActionBuilderServiceStep } from '../remote-action-builder-service-step';
import type { RemoteActionDataValue } from '../remote-action-data-value';

/** A form of the stop has said that nothing could be delivered. */
export class NotDeliveredRemoteActionBuilderServiceStep implements RemoteActionBuilderServiceStep {
  private isNotDelivered = false;

  constructor(private readonly servicejobsService: ServicejobsService) {}

  async getDataValues(): Promise<RemoteActionDataValue[]> {
    this.isNotDelivered = await this.servicejobsService.getTourJobStatusEndNotDelivered();
    return this.isNotDelivered ? [{ key: 'notdelivered', value: true }] : [];
  }

  async useUp(within: DbTarget): Promise<void> {
    if (this.isNotDelivered) await this.servicejobsService.setNextTourJobEndNotDelivered(false, within);
  }
}
