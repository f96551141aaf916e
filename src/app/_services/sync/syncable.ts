import { APILevel } from '../communication/api-level';

/** Synchronisation duty of a data service; also the token of the ordered list of all services that have it. */
export abstract class Syncable {
  /** The class name as a literal: a failed run names the service by it. */
  abstract readonly serviceName: string;
  /** Remembers what must survive the download. */
  abstract presync(): Promise<void>;
  /** Replaces the service's data from the back end. */
  abstract sync(apiLevel: APILevel): Promise<void>;
  /** Re-attaches what `presync` remembered. */
  abstract postsync(): Promise<void>;
}
