import type { KEZRecord } from '../../_model/kez-record';

/**
 * Values that the device has changed and that every record built from the server's gets again. The record class finds
 * those of its record itself; whoever builds or saves records uses this.
 */
export interface Overlays<T extends KEZRecord> {
  /** Must have ended before records are built. */
  load(): Promise<unknown>;
  /** Keeps the present values of the records, written once for all of them. */
  remember(records: readonly T[]): Promise<void>;
}
