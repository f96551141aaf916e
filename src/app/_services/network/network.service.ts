import { BehaviorSubject } from 'rxjs';

export abstract class NetworkService {
  /** False until the platform has answered for the first time. */
  abstract readonly connection$: BehaviorSubject<boolean>;
  abstract readonly connectionType$: BehaviorSubject<string>;
  /** Settles when the platform has told the first status. */
  abstract readonly firstStatus: Promise<void>;
}
