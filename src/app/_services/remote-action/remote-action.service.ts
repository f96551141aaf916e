import { BehaviorSubject, Observable } from 'rxjs';
import type { RemoteAction } from '../../_model/remote-action';
import type { DbTarget } from '../persistence/db-target';
import type { KEZAction } from '../../_model/kez-action';

/** Nearly every request to the back end passes through here: queued in the outbox or sent at once. */
export abstract class RemoteActionService {
  /** The waiting actions, oldest first. */
  abstract readonly remoteActions$: BehaviorSubject<RemoteAction[] | undefined>;
  /** The actions that the server accepted today. */
  abstract readonly transmittedRemoteActions$: BehaviorSubject<RemoteAction[] | undefined>;
  abstract readonly isTransmitting$: BehaviorSubject<boolean>;
  /** Actions that the replies to queued actions ask for. */
  abstract readonly actionEvent$: Observable<KEZAction>;

  abstract maxTransmission: number;
  abstract enableLocalNotification: boolean;
  abstract minimumAge: number;
  abstract holdBackFilesDays: number;

  /**
   * A cachable action is on the device's storage when this resolves, and rejected when it could not be stored.
   * With `within` it becomes part of that transaction, so that it is queued only if all else is stored, too.
   * Any other action is sent at once: gives the reply's body, or rejects with the failure.
   */
  abstract sendRemoteAction(action: RemoteAction, within?: DbTarget): Promise<unknown>;
  /** Resolves when the outbox has been transmitted, rejects with the run's failure. */
  abstract retryTransmittingRemoteActions(): Promise<void>;
  /** Sends what it can, also reports without their position: whoever signs in next may delete the outbox. */
  abstract transmitBeforeSignOut(): Promise<void>;
  abstract processRemoteActions(): Promise<void>;
  abstract removeLocalRemoteAction(action: RemoteAction): Promise<void>;
  abstract setExecuteActionFunction(execute: (action: KEZAction) => Promise<void>): void;
}
