/*
 * Lists the kinds of working time request as fixed instances, each joining an endpoint with the
 * short code that completes parameter names.
 */
import { RemoteActionType } from '../remote-action-type';

export class WorkingTimeRemoteActionType extends RemoteActionType {
  static readonly START_OF_WORK = new WorkingTimeRemoteActionType('startofwork', 'sow');
  static readonly END_OF_WORK = new WorkingTimeRemoteActionType('endofwork', 'eow');
  static readonly START_OF_PAUSE = new WorkingTimeRemoteActionType('startofpause', 'sop');
  static readonly END_OF_PAUSE = new WorkingTimeRemoteActionType('endofpause', 'eop');
  static readonly START_OF_WAIT = new WorkingTimeRemoteActionType('startofwait', 'sowait');
  static readonly END_OF_WAIT = new WorkingTimeRemoteActionType('endofwait', 'eowait');

  /**
   * Private, so the instances above stay the only ones. The code sow gives the text key
   * WORKTIME-REMOTEACTION.SOW.
   */
  private constructor(endpoint: string, code: string) {
    super(endpoint, code, `WORKTIME-REMOTEACTION.${code.toUpperCase()}`);
  }
}
