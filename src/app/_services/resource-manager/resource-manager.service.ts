import { Syncable } from '../sync/syncable';

/** Keeps the address of the identity server and exports the log without a sign-in. */
export abstract class ResourceManagerService extends Syncable {
  /** Settles once the sign-in knows the identity server that is stored on the device, if one is. */
  abstract readonly storedServerInUse: Promise<void>;
  /** Tells the user how it went; never fails. */
  abstract transmitAnonymousLogs(passphrase: string): Promise<void>;
}
