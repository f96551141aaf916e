import { RemoteActionType } from '../remote-action-type';

export class TravelRemoteActionType extends RemoteActionType {
  static readonly DEPART = new TravelRemoteActionType('traveldepart', 'depart');
  static readonly ARRIVE = new TravelRemoteActionType('travelarrive', 'arrive');

  private constructor(endpoint: string, code: string) {
    super(endpoint, code, `TRAVEL-REMOTEACTION.${code.toUpperCase()}`);
  }
}
