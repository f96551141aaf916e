import type { ClientStateService } from '../../client-state/client-state.service';
import { RemoteActionType } from '../remote-action-type';

type ChangeState = (state: ClientStateService) => Promise<void>;

export class BusinessTripEventRemoteActionType extends RemoteActionType {
  static readonly START_OF_STEERING_PAUSE = new BusinessTripEventRemoteActionType(
    'startofsteeringpause',
    'sosp',
    (state) => state.startSteeringBreak(),
  );
  static readonly END_OF_STEERING_PAUSE = new BusinessTripEventRemoteActionType(
    'endofsteeringpause',
    'eosp',
    (state) => state.endSteeringBreak(),
  );
  static readonly START_OF_RESTING_PAUSE = new BusinessTripEventRemoteActionType(
    'startofrestingpause',
    'sorp',
    (state) => state.startRestingBreak(),
  );
  static readonly END_OF_RESTING_PAUSE = new BusinessTripEventRemoteActionType(
    'endofrestingpause',
    'eorp',
    (state) => state.endRestingBreak(),
    // The parameter of ordinary breaks.
    'eop',
  );

  private constructor(
    endpoint: string,
    name: string,
    readonly changeState: ChangeState,
    code = name,
  ) {
    super(endpoint, code, `BUSINESSTRIP-EVENT-REMOTEACTION.${name.toUpperCase()}`);
  }
}
