import { BehaviorSubject } from 'rxjs';

/** The counters that menu entries show. */
export interface Badges {
  /** Requests that still waited after the last failed transmission. */
  cachedRemoteActions?: number;
}

export abstract class BadgesService {
  abstract readonly badges$: BehaviorSubject<Badges>;
  /** Without a count the badge disappears. */
  abstract setCachedRemoteActionsBadge(count?: number): Promise<void>;
}
