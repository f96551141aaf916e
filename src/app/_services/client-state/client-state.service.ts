import { BehaviorSubject } from 'rxjs';
import type { ClientState } from '../../_model/client-state';
import type { KEZObject } from '../../_model/kez-object';
import type { KEZObjectId } from '../../_model/kez-object-id';

/** Knows where the user stands in the working day. */
export abstract class ClientStateService {
  /** Absent until it has been read from the device. */
  abstract readonly theState: BehaviorSubject<ClientState | undefined>;
  /** Reads the state from the device anew. Does not reject. */
  abstract initialize(): Promise<void>;
  /** False while a screen needs the user to stay. */
  abstract readonly tabBarEnabled$: BehaviorSubject<boolean>;
  /** The object with the id when that is of the given type, else the current object of this type. */
  abstract getKezObjectForForm(
    targetRef: string | undefined,
    id: KEZObjectId | undefined,
  ): KEZObject | undefined;
}
