import { BehaviorSubject } from 'rxjs';

export interface Credentials {
  username: string;
  /** Until the next sign-in on a device that has lost all but its databases, and so its server settings. */
  isRecovered?: boolean;
}

/** Remembers who was signed in last. */
export abstract class CredentialsService {
  abstract readonly credentials$: BehaviorSubject<Credentials | undefined>;
}
