/*
 * Combines the current tour with two app parameters, and all conditions must hold together.
 */
import { Injectable } from '@angular/core';
import { TourGPSStatus } from '../../../_model/tour';
import { AppParameterService } from '../../app-parameter/app-parameter.service';
import { ClientStateService } from '../../client-state/client-state.service';
import { TourService } from '../../tour/tour.service';
import { VisibilityRuleService } from '../visibility-rule.service';

/** The app has to record the way of the tour, since the vehicle does not. */
@Injectable({ providedIn: 'root' })
export class NeedsAppGPSVisibilityService extends VisibilityRuleService {
  readonly name = 'needsAppGPS';

  constructor(
    private readonly clientState: ClientStateService,
    private readonly tourService: TourService,
    private readonly appParameterService: AppParameterService,
  ) {
    super();
  }

  isVisible(): boolean {
    const tour = this.tourService.getTourById(this.clientState.theState.value?.tourId);
    if (!tour) return false;
    // Off is the default, both for a parameter that is not set and before any parameters are
    // there.
    const isOn = (key: string) =>
      this.appParameterService.appParameters$.value?.getBooleanParameter(key, false) ?? false;
    // A normal tour skips the first parameter; a quick tour needs it on. So a quick tour with that
    // parameter off gives false, even if GPS was not started and the last parameter is on.
    return (
      (!tour.isQuickTour || isOn('kezmc.tourmode.quicktour.needs-gps')) &&
      !tour.hasActiveManagedDevice &&
      tour.gpsStatus === TourGPSStatus.STATUS_NOT_STARTED &&
      isOn('kezmc.tour.btrip-generation')
    );
  }
}
