import { Syncable } from '../sync/syncable';

/** Keeps the address of the identity server and exports the log without a sign-in. */
export abstract class ResourceManagerService extends Syncable {
  /** Tells the user how it went; never fails. */
  abstract transmitAnonymousLogs(passphrase: string): Promise<void>;
}
