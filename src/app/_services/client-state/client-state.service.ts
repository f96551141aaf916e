import { BehaviorSubject } from 'rxjs';
import type { ClientState } from '../../_model/client-state';

/** Knows where the user stands in the working day. */
export abstract class ClientStateService {
  /** Absent until it has been read from the device. */
  abstract readonly theState: BehaviorSubject<ClientState | undefined>;
  /** False while a screen needs the user to stay. */
  abstract readonly tabBarEnabled$: BehaviorSubject<boolean>;
}
