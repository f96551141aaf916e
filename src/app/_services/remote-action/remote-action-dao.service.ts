import type { RemoteAction } from '../../_model/remote-action';
import type { DbTarget } from '../persistence/db-target';

/** The outbox on the device's storage. Every failure reaches the caller: a failed read is not an empty outbox. */
export abstract class RemoteActionDaoService {
  /** Gives the action as it reads back. */
  abstract addRemoteAction(action: RemoteAction, within?: DbTarget): Promise<RemoteAction>;
  /** Oldest first. */
  abstract getRemoteActions(): Promise<RemoteAction[]>;
  /** The oldest one; with `nonFifo` the oldest one whose order does not matter. */
  abstract getNextRemoteAction(
    nonFifo: boolean,
    exceptIds?: readonly number[],
  ): Promise<RemoteAction | undefined>;
  /** False also while there are only actions that cannot be read. */
  abstract isEmpty(): Promise<boolean>;
  /** Writes these members into the body of the action, if it still waits. */
  abstract addToBody(id: number, members: object): Promise<void>;
  abstract removeRemoteAction(action: RemoteAction): Promise<void>;
  abstract reset(): Promise<void>;
  abstract clear(): Promise<void>;
}
