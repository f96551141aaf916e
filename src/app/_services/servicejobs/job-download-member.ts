import type { ClientState } from '../../_model/client-state';
import type { Databag } from '../../_model/kez-object';
import type { APILevel } from '../communication/api-level';
import type { DbTarget } from '../persistence/db-target';

/** An area whose list comes with the download of the jobs; also the token of the ordered list of all of them. */
export abstract class JobDownloadMember {
  /** The member of the reply that holds the records. */
  abstract readonly name: string;
  /** From this level on the back end sends the list in another way. */
  abstract readonly endsAt: APILevel | undefined;
  /** Remembers what must survive the download. */
  abstract presync(): Promise<void>;
  /**
   * Replaces the list. Everything is stored through `within`, and published when that is committed.
   * @param state tells which objects the user is at
   */
  abstract replace(records: Databag[], within: DbTarget, state: ClientState | undefined): Promise<void>;
  /** Re-attaches what `presync` remembered. */
  abstract postsync(): Promise<void>;
}
