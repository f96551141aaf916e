import { RemoteActionType } from '../remote-action-type';

export class ServicejobRemoteActionType extends RemoteActionType {
  static readonly START_OF_SERVICEJOB = new ServicejobRemoteActionType('startofservicejob', 'sosj');
  static readonly END_OF_SERVICEJOB = new ServicejobRemoteActionType('endofservicejob', 'eosj');
  static readonly CHANGE_OF_SERVICEJOB = new ServicejobRemoteActionType('changeofservicejob', 'cosj');

  private constructor(endpoint: string, code: string) {
    super(endpoint, code, `SERVICEJOB-REMOTEACTION.${code.toUpperCase()}`);
  }
}
