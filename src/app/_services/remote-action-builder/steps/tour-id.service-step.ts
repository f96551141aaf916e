import type { ClientStateService } from '../../client-state/client-state.service';
import type { RemoteActionBuilderServiceStep } from '../remote-action-builder-service-step';
import type { RemoteActionDataValue } from '../../../_model/remote-action-data-value';

export class TourIdRemoteActionBuilderServiceStep implements RemoteActionBuilderServiceStep {
  constructor(private readonly clientStateService: ClientStateService) {}

  async getDataValues(): Promise<RemoteActionDataValue[]> {
    const tour = this.clientStateService.theState.value?.tourId;
    return tour ? [{ key: 'tourkezid', value: tour.kezId }] : [];
  }
}
