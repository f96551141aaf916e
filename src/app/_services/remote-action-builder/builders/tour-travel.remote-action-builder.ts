import type { KEZObject } from '../../../_model/kez-object';
import type { KEZObjectId } from '../../../_model/kez-object-id';
import { PlaceType } from '../../../_model/place';
import { type Tour, TourGPSStatus } from '../../../_model/tour';
import type { GPSTrackService } from '../../gps-track/gps-track.service';
import type { DbTarget } from '../../persistence/db-target';
import type { TourService } from '../../tour/tour.service';
import { GenericRemoteActionBuilder } from '../generic-remote-action-builder';
import type { PageBuilderContext } from '../page-builder-context';
import { initialRemoteAction, timeCorrectionStep } from '../page-builder-parts';
import { GpsRemoteActionBuilderServiceStep } from '../steps/gps.service-step';
import { TourTravelRemoteActionType } from './tour-travel.remote-action-type';

const { START_OF_TOUR, END_OF_TOUR, STOP_LEAVE } = TourTravelRemoteActionType;

export interface TourServices {
  readonly tourService: TourService;
  readonly gpsTrackService: GPSTrackService;
}

export interface VisitedStop {
  readonly id: KEZObjectId;
  readonly branch?: KEZObject | undefined;
}

/** The way of a tour: its start, arrival at a stop, departure from there, and the return. */
export class TourTravelRemoteActionBuilder extends GenericRemoteActionBuilder {
  /** @param stop for arrival and departure */
  constructor(
    context: PageBuilderContext,
    services: TourServices,
    type: TourTravelRemoteActionType,
    tour: Tour,
    stop?: VisitedStop,
  ) {
    const isWholeTour = type === START_OF_TOUR || type === END_OF_TOUR;
    const label = isWholeTour ? tour.displayLabel : stop?.branch?.displayLabel;
    super(
      context,
      {
        ...initialRemoteAction(type),
        data: {
          pt: PlaceType.EMP_WORKPLACE,
          isCompLoc: isWholeTour || undefined,
          tourkezid: tour.getKezId(),
          curcarid: tour.car?.getKezId(),
          curLocBr: stop?.branch?.id.kezId,
        },
        ...(label !== undefined && { longLabel: label }),
        longLabelTranslate: false,
      },
      {
        pageTitle: type.pageTitle,
        uiSteps: type === STOP_LEAVE ? [] : [timeCorrectionStep(context, type)],
        serviceSteps: [new GpsRemoteActionBuilderServiceStep(context)],
        postGenerateRemoteAction: async (_data, _action, within) => {
          if (!isWholeTour)
            await context.clientStateService.setCurrentTourBtripStop(
              type === STOP_LEAVE ? undefined : stop?.id,
              within,
            );
          else if (context.isTrue('kezmc.location.track.enabled'))
            await (type === START_OF_TOUR ? startTracking : stopTracking)(services, tour, within);
        },
      },
    );
  }
}

async function startTracking(
  { tourService, gpsTrackService }: TourServices,
  tour: Tour,
  within: DbTarget,
): Promise<void> {
  await tourService.updateTour(tour.id, { gpsStatus: TourGPSStatus.STATUS_STARTED }, within);
  await gpsTrackService.startGPSTrackingForTour(tour, within);
}

export async function stopTracking(
  { tourService, gpsTrackService }: TourServices,
  tour: Tour,
  within: DbTarget,
): Promise<void> {
  await tourService.updateTour(tour.id, { gpsStatus: TourGPSStatus.STATUS_FINISHED }, within);
  await gpsTrackService.stopGPSTrackingForTour(tour, within);
}
