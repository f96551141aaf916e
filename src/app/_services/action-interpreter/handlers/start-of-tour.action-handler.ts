/*
 * Lets the user report the start of the tour that the client state names. The inherited
 * executeAction calls createBuilder and opens the wizard, and the override around it lets one run
 * through at a time.
 */
import { Injectable } from '@angular/core';
import { GPSTrackService } from '../../gps-track/gps-track.service';
import { TourTravelRemoteActionBuilder } from '../../remote-action-builder/builders/tour-travel.remote-action-builder';
import { TourTravelRemoteActionType } from '../../remote-action-builder/builders/tour-travel.remote-action-type';
import { PageBuilderContext } from '../../remote-action-builder/page-builder-context';
import { RemoteActionWizard } from '../../remote-action-builder/remote-action-wizard';
import { TourService } from '../../tour/tour.service';
import { WizardActionHandler } from './wizard.action-handler';

@Injectable({ providedIn: 'root' })
export class StartOfTourActionHandler extends WizardActionHandler {
  /**
   * Shared by all callers, as the root injector holds a single instance of this handler.
   */
  private isUnderWay = false;

  constructor(
    context: PageBuilderContext,
    wizard: RemoteActionWizard,
    private readonly tourService: TourService,
    private readonly gpsTrackService: GPSTrackService,
  ) {
    super(context, wizard);
  }

  /** A second start meanwhile would be reported as another one. */
  override async executeAction(): Promise<void> {
    if (this.isUnderWay) return;
    // Set before the first await, so that a second call cannot slip in between the check and the
    // set.
    this.isUnderWay = true;
    try {
      await super.executeAction();
    } finally {
      // Cleared on failure too; otherwise one rejected start would block each later one until the
      // app restarts.
      this.isUnderWay = false;
    }
  }

  protected createBuilder() {
    const { context, tourService, gpsTrackService } = this;
    const tourId = context.clientStateService.theState.value?.tourId;
    // Without a current tour the wizard stays closed and the action resolves quietly, whereas a
    // tour id with no tour behind it makes executeAction reject.
    if (!tourId) return undefined;
    const tour = tourService.getTourById(tourId);
    if (!tour) throw new Error('The tour is not on this device. Synchronise the app.');
    const { START_OF_TOUR } = TourTravelRemoteActionType;
    return new TourTravelRemoteActionBuilder(context, { tourService, gpsTrackService }, START_OF_TOUR, tour);
  }
}
