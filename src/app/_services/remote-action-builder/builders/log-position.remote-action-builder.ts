/*
 * Turns one background location into a cachable request that stays out of the day protocol. It is
 * not fifo, so it does not ask to be sent in order.
 */
import type { KEZObject } from '../../../_model/kez-object';
import type { BackgroundLocation } from '../../../_platform/background-geolocation/background-geolocation';
import type { RemoteActionBuilderContext } from '../remote-action-builder-context';
import { ServiceRemoteActionBuilder } from '../service-remote-action-builder';

/** Reports one position of a tour under way. */
export class LogPositionRemoteActionBuilder extends ServiceRemoteActionBuilder {
  constructor(
    context: RemoteActionBuilderContext,
    tour: KEZObject | undefined,
    { latitude, longitude, accuracy, time }: BackgroundLocation,
    provider: string,
  ) {
    // The position's own time is sent along as loctstamp. Without a tour, both the tour id and the
    // long label are undefined.
    super(context, {
      endpoint: 'logposition',
      data: { latitude, longitude, accuracy, provider, loctstamp: time, tourkezid: tour?.getKezId() },
      cachable: true,
      fifo: false,
      shortLabel: 'LOG-POSITION-REMOTEACTION.RA.LABEL.SHORT',
      shortLabelTranslate: true,
      longLabel: tour?.displayLabel,
      longLabelTranslate: false,
      hideInDayProtocol: true,
    });
  }
}
