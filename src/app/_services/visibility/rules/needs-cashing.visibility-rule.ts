/*
 * Shows an entry when the current stop is marked as needing cashing. The stop is looked up by the
 * id in the client state.
 */
import { Injectable } from '@angular/core';
import { ClientStateService } from '../../client-state/client-state.service';
import { TourStopsService } from '../../tour-stop/tour-stops.service';
import { VisibilityRuleService } from '../visibility-rule.service';

@Injectable({ providedIn: 'root' })
export class NeedsCashingVisibilityService extends VisibilityRuleService {
  readonly name = 'needsCashing';

  constructor(
    private readonly clientState: ClientStateService,
    private readonly tourStopsService: TourStopsService,
  ) {
    super();
  }

  isVisible(): boolean {
    const stop = this.tourStopsService.getTourStopById(this.clientState.theState.value?.tourStopId);
    // Without a current stop there is nothing to cash, so the entry stays hidden.
    return stop?.needsCashing ?? false;
  }
}
