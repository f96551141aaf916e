import type { ClientStateService } from '../../client-state/client-state.service';
import type { RemoteActionBuilderServiceStep } from '../remote-action-builder-service-step';
import type { RemoteActionDataValue } from '../../../_model/remote-action-data-value';

/** The place where the user is, when that is neither a job nor a branch. */
export class PlaceTypeRemoteActionBuilderServiceStep implements RemoteActionBuilderServiceStep {
  constructor(private readonly clientStateService: ClientStateService) {}

  async getDataValues(): Promise<RemoteActionDataValue[]> {
    return this.clientStateService.theState.value?.place?.generateRemoteActionDataValues() ?? [];
  }
}
