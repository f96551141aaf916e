import type { RemoteAction } from '../../../_model/remote-action';
import { type Tour, TourStatus } from '../../../_model/tour';
import type { DbTarget } from '../../persistence/db-target';
import type { RemoteActionService } from '../../remote-action/remote-action.service';
import { GenericRemoteActionBuilder } from '../generic-remote-action-builder';
import type { PageBuilderContext } from '../page-builder-context';
import { currentPlaceStep, initialRemoteAction, timeCorrectionStep } from '../page-builder-parts';
import type { RemoteActionDataValue } from '../../../_model/remote-action-data-value';
import { RemoteActionType } from '../remote-action-type';
import { GpsRemoteActionBuilderServiceStep } from '../steps/gps.service-step';
import {
  stopTracking,
  TourServices,
  TourTravelRemoteActionBuilder,
} from './tour-travel.remote-action-builder';
import { TourTravelRemoteActionType } from './tour-travel.remote-action-type';

const TOUR_END = new RemoteActionType('tourend', 'eot', 'TOUR-END-REMOTEACTION');

export interface TourEndServices extends TourServices {
  readonly remoteActionService: RemoteActionService;
}

/** Completes a tour. The forms that belong to its end, and the return to the base, reach the server first. */
export class TourEndRemoteActionBuilder extends GenericRemoteActionBuilder {
  private returnAction: RemoteAction | undefined;
  private readonly returnBuilder: TourTravelRemoteActionBuilder | undefined;

  /** @param dependentFormActions finished requests, in the order in which they are queued */
  constructor(
    private readonly context: PageBuilderContext,
    private readonly services: TourEndServices,
    private readonly tour: Tour,
    private readonly dependentFormActions: readonly RemoteAction[] = [],
  ) {
    super(
      context,
      {
        ...initialRemoteAction(TOUR_END),
        data: { currenttourid: tour.id.kezId },
        longLabel: tour.label,
        longLabelTranslate: false,
      },
      {
        pageTitle: TOUR_END.pageTitle,
        uiSteps: [timeCorrectionStep(context, { code: TOUR_END.code, descriptionKey: '' })],
        serviceSteps: [currentPlaceStep(context), new GpsRemoteActionBuilderServiceStep(context)],
        postGenerateRemoteAction: (_data, _action, within) => this.endTour(within),
      },
    );
    // A managed device in the vehicle reports the return by itself.
    if (!tour.hasActiveManagedDevice && context.isTrue('kezmc.tour.btrip-generation'))
      this.returnBuilder = new TourTravelRemoteActionBuilder(
        context,
        services,
        TourTravelRemoteActionType.END_OF_TOUR,
        tour,
      );
  }

  override async generateRemoteAction(
    dataValues: readonly RemoteActionDataValue[] = [],
  ): Promise<RemoteAction> {
    this.returnAction = await this.returnBuilder?.generateRemoteAction();
    return super.generateRemoteAction(dataValues);
  }

  private async endTour(within: DbTarget): Promise<void> {
    const { tour, services } = this;
    const { remoteActionService, tourService } = services;
    for (const action of this.dependentFormActions)
      await remoteActionService.sendRemoteAction(action, within);
    if (this.returnAction) {
      await this.returnBuilder?.changeDevice(within);
      await remoteActionService.sendRemoteAction(this.returnAction, within);
    } else if (this.context.isTrue('kezmc.location.track.enabled'))
      await stopTracking(services, tour, within);
    await tourService.updateTour(tour.id, { status: TourStatus.STATUS_FINISHED }, within);
    const state = this.context.clientStateService;
    await state.setTourId(undefined, within);
    await state.setStockRef(undefined, within);
    await state.setCurrentTourBtripStop(undefined, within);
  }
}
