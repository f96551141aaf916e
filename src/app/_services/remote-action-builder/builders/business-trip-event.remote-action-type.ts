/*
 * Defines the four break events as shared constants. Each joins an endpoint and a code with the
 * change of client state that belongs to it, which the builder runs through changeState. The
 * private constructor keeps other code from adding events.
 */
import type { ClientStateService } from '../../client-state/client-state.service';
import type { DbTarget } from '../../persistence/db-target';
import { RemoteActionType } from '../remote-action-type';

type ChangeState = (state: ClientStateService, within: DbTarget) => Promise<void>;

export class BusinessTripEventRemoteActionType extends RemoteActionType {
  static readonly START_OF_STEERING_PAUSE = new BusinessTripEventRemoteActionType(
    'startofsteeringpause',
    'sosp',
    (state, within) => state.startSteeringBreak(within),
  );
  static readonly END_OF_STEERING_PAUSE = new BusinessTripEventRemoteActionType(
    'endofsteeringpause',
    'eosp',
    (state, within) => state.endSteeringBreak(within),
  );
  static readonly START_OF_RESTING_PAUSE = new BusinessTripEventRemoteActionType(
    'startofrestingpause',
    'sorp',
    (state, within) => state.startRestingBreak(within),
  );
  static readonly END_OF_RESTING_PAUSE = new BusinessTripEventRemoteActionType(
    'endofrestingpause',
    'eorp',
    (state, within) => state.endRestingBreak(within),
    // The parameter of ordinary breaks.
    'eop',
  );

  /**
   * The name forms the label key and, unless a code is given, is also the code. The end of a
   * resting break has the name "eorp" and so the key ending in ".EORP", but the code "eop".
   */
  private constructor(
    endpoint: string,
    name: string,
    readonly changeState: ChangeState,
    code = name,
  ) {
    super(endpoint, code, `BUSINESSTRIP-EVENT-REMOTEACTION.${name.toUpperCase()}`);
  }
}
