import { RemoteActionType } from '../remote-action-type';

export class TourTravelRemoteActionType extends RemoteActionType {
  static readonly START_OF_TOUR = new TourTravelRemoteActionType('tourdepart', 'sot');
  static readonly END_OF_TOUR = new TourTravelRemoteActionType('endoftour', 'eot');
  static readonly STOP_ARRIVAL = new TourTravelRemoteActionType('stoparrival', 'sa');
  static readonly STOP_LEAVE = new TourTravelRemoteActionType('stopleave', 'sl');

  private constructor(endpoint: string, code: string) {
    super(endpoint, code, `TOUR-TRAVEL-REMOTEACTION.${code.toUpperCase()}`);
  }
}
