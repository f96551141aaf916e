import type { DbTarget } from '../persistence/db-target';

/** Where a data service keeps its data on the device. */
export abstract class DataDaoService<T> {
  /** What the service publishes while it has nothing. */
  abstract readonly empty: T;

  /** Makes the data of the reply to a download. */
  abstract fromServer(reply: unknown, within?: DbTarget): T | Promise<T>;
  /** What lies in the database becomes part of the transaction `within`; other stores know none. */
  abstract save(data: T, within?: DbTarget): Promise<void>;
  /** For what the user changed, which no later download may replace. */
  saveChanges(data: T, within?: DbTarget): Promise<void> {
    return this.save(data, within);
  }
  /** All or nothing where the store can do that. Becomes part of the transaction `within`. */
  transaction<R>(work: (within?: DbTarget) => Promise<R>, within?: DbTarget): Promise<R> {
    return work(within);
  }
  /**
   * Runs what stores the new data, then deletes what was there before and has not been stored again. Nothing is deleted
   * when `store` fails. Under a key the new data take the place of the old ones by themselves.
   */
  replace<R>(store: () => Promise<R>): Promise<R> {
    return store();
  }
  abstract load(): Promise<T>;
  abstract clear(within?: DbTarget): Promise<void>;

  /** Discards what the device produced and the server has not confirmed: nothing, unless an area says so. */
  async reset(): Promise<void> {
    return;
  }
}
