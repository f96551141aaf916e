import type { KEZRecord } from '../../_model/kez-record';
import type { DbTarget } from '../persistence/db-target';

/**
 * Values that the device has changed and that every record built from the server's gets again. The record class finds
 * those of its record itself; whoever builds or saves records uses this.
 */
export interface Overlays<T extends KEZRecord> {
  /** Must have ended before records are built. */
  load(within?: DbTarget): Promise<unknown>;
  /**
   * Keeps the present values of the records, written once for all of them. With `within` only when that is committed:
   * the values of a download that broke off must not lie over the next one.
   */
  remember(records: readonly T[], within?: DbTarget): Promise<void>;
  /**
   * Keeps what the user changed, committed or taken back together with the rows.
   * @param before the records before the change: what else came with a download may come anew with the next
   */
  rememberChange(records: readonly T[], within: DbTarget, before?: readonly T[]): Promise<void>;
}
