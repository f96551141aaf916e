/*
 * Lets the user report the arrival at the current tour stop. From the client state it collects the
 * tour, the stop and the branch of the stop's first job, and gives them to a tour travel builder,
 * which the inherited executeAction opens in the wizard.
 */
import { Injectable } from '@angular/core';
import { BranchesService } from '../../branches/branches.service';
import { GPSTrackService } from '../../gps-track/gps-track.service';
import { TourTravelRemoteActionBuilder } from '../../remote-action-builder/builders/tour-travel.remote-action-builder';
import { TourTravelRemoteActionType } from '../../remote-action-builder/builders/tour-travel.remote-action-type';
import { PageBuilderContext } from '../../remote-action-builder/page-builder-context';
import { RemoteActionWizard } from '../../remote-action-builder/remote-action-wizard';
import { TourStopsService } from '../../tour-stop/tour-stops.service';
import { TourService } from '../../tour/tour.service';
import { WizardActionHandler } from './wizard.action-handler';

@Injectable({ providedIn: 'root' })
export class StopArrivalActionHandler extends WizardActionHandler {
  constructor(
    context: PageBuilderContext,
    wizard: RemoteActionWizard,
    private readonly tourService: TourService,
    private readonly tourStopsService: TourStopsService,
    private readonly branchesService: BranchesService,
    private readonly gpsTrackService: GPSTrackService,
  ) {
    super(context, wizard);
  }

  protected createBuilder() {
    const { context, tourService, gpsTrackService } = this;
    const { tourId, tourStopId: id } = context.clientStateService.theState.value ?? {};
    // Both ids are needed; if either is missing, no wizard opens and no error is raised.
    if (!tourId || !id) return undefined;
    const tour = tourService.getTourById(tourId);
    // Thrown inside the async executeAction, so callers see it as a rejected promise.
    if (!tour) throw new Error('The tour is not on this device. Synchronise the app.');
    // The first job stands for the whole stop: with jobs [a, b] the branch comes from a. A stop
    // that is not found or has no jobs gives an undefined id, and the arrival can still be
    // reported.
    const [jobId] = this.tourStopsService.getTourStopById(id)?.servicejobIds ?? [];
    const job = context.servicejobsService.getServiceJobById(jobId);
    const branch = this.branchesService.getBranchById(job?.leadingBranch?.id);
    const { STOP_ARRIVAL } = TourTravelRemoteActionType;
    const services = { tourService, gpsTrackService };
    return new TourTravelRemoteActionBuilder(context, services, STOP_ARRIVAL, tour, { id, branch });
  }
}
