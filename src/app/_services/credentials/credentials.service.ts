import { BehaviorSubject } from 'rxjs';

export interface Credentials {
  username: string;
}

/** Remembers who was signed in last. */
export abstract class CredentialsService {
  abstract readonly credentials$: BehaviorSubject<Credentials | undefined>;
}
