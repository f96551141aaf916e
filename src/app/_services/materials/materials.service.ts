import { Syncable } from '../sync/syncable';

/** The article master. */
export abstract class MaterialsService extends Syncable {
  /** The next `sync` then downloads every article, not only the changes. */
  abstract clear(): Promise<void>;
}
