/*
 * Builds the action with which a passenger reports the end of the trip. The user only sees the
 * page for the time, and afterwards the client state no longer counts them as a passenger.
 */
import { GenericRemoteActionBuilder } from '../generic-remote-action-builder';
import type { PageBuilderContext } from '../page-builder-context';
import { initialRemoteAction, teamAndPositionSteps, timeCorrectionStep } from '../page-builder-parts';
import { RemoteActionType } from '../remote-action-type';

/**
 * Shares its endpoint with the driver and passenger identification; the code "passengertripend"
 * tells the two apart.
 */
const TRIP_END = new RemoteActionType(
  'driverpassengeridentification',
  'passengertripend',
  'PASSENGER-TRIP-END-REMOTEACTION',
);

/** The user has left the car in which they were a passenger. */
export class PassengerTripEndActionBuilder extends GenericRemoteActionBuilder {
  constructor(context: PageBuilderContext) {
    super(context, initialRemoteAction(TRIP_END), {
      pageTitle: TRIP_END.pageTitle,
      uiSteps: [
        timeCorrectionStep(context, TRIP_END, (screen) => {
          // Two separate settings decide which of the ways to end the trip the time page offers.
          screen.showDPEnd = context.isTrue('kezmc.remoteaction-step.passenger-trip-end.allow-end');
          screen.showDPEot = context.isTrue('kezmc.remoteaction-step.passenger-trip-end.allow-eot');
        }),
      ],
      serviceSteps: teamAndPositionSteps(context),
      postGenerateRemoteAction: (_data, _action, within) =>
        context.clientStateService.setIsPassenger(false, within),
    });
  }
}
