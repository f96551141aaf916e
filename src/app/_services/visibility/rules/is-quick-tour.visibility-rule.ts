/*
 * Shows an entry while the current tour is a quick tour. The tour id comes from the client state,
 * and without a tour the answer is false, so this is not the exact opposite of "normal tour".
 */
import { Injectable } from '@angular/core';
import { ClientStateService } from '../../client-state/client-state.service';
import { TourService } from '../../tour/tour.service';
import { VisibilityRuleService } from '../visibility-rule.service';

@Injectable({ providedIn: 'root' })
export class IsQuickTourVisibilityService extends VisibilityRuleService {
  readonly name = 'isQuickTour';

  constructor(
    private readonly clientState: ClientStateService,
    private readonly tourService: TourService,
  ) {
    super();
  }

  isVisible(): boolean {
    const tour = this.tourService.getTourById(this.clientState.theState.value?.tourId);
    return tour?.isQuickTour ?? false;
  }
}
