import { Place } from '../../../_model/place';
import type { ClientStateService } from '../../client-state/client-state.service';
import type { RemoteActionBuilderServiceStep } from '../remote-action-builder-service-step';
import type { RemoteActionDataValue } from '../remote-action-data-value';

/** At what kind of place the user is, when that is neither a job nor a branch. */
export class PlaceTypeRemoteActionBuilderServiceStep implements RemoteActionBuilderServiceStep {
  constructor(private readonly clientStateService: ClientStateService) {}

  async getDataValues(): Promise<RemoteActionDataValue[]> {
    const place = this.clientStateService.theState.value?.place;
    return place ? new Place(place).generateRemoteActionDataValues() : [];
  }
}
