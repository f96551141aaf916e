/** Where a data service keeps its data on the device. */
export abstract class DataDaoService<T> {
  /** What the service publishes while it has nothing. */
  abstract readonly empty: T;

  /** Makes the data of the reply to a download. */
  abstract fromServer(reply: unknown): T;
  abstract save(data: T): Promise<void>;
  /** A long list takes a while: its first part is handed over as soon as it is read. */
  abstract load(onFirstPart?: (data: T) => void): Promise<T>;
  abstract clear(): Promise<void>;

  /** Discards what the device produced and the server has not confirmed: nothing, unless an area says so. */
  async reset(): Promise<void> {
    return;
  }
}
