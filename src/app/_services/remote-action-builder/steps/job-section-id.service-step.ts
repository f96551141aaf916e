import type { ClientStateService } from '../../client-state/client-state.service';
import type { RemoteActionBuilderServiceStep } from '../remote-action-builder-service-step';
import type { RemoteActionDataValue } from '../../../_model/remote-action-data-value';

/** The part of the job in which the user works. */
export class JobSectionIdRemoteActionBuilderServiceStep implements RemoteActionBuilderServiceStep {
  constructor(private readonly clientStateService: ClientStateService) {}

  async getDataValues(): Promise<RemoteActionDataValue[]> {
    const kezId = this.clientStateService.theState.value?.jobSectionId?.kezId;
    return kezId ? [{ key: 'jobsectionid', value: kezId }] : [];
  }
}
