import type { RemoteActionData } from '../../_model/remote-action';
import type { DbTarget } from '../persistence/db-target';
import type { RemoteActionDataValue } from '../../_model/remote-action-data-value';

/** Adds to a request what the device knows, without asking the user. */
export interface RemoteActionBuilderServiceStep {
  /** @param data what has been entered and added so far */
  getDataValues(data: RemoteActionData): Promise<RemoteActionDataValue[]>;
  /**
   * Part of the transaction that queues the request: for what one request only may tell. Gives values that are known only
   * by then.
   */
  useUp?(within: DbTarget): Promise<RemoteActionDataValue[]>;
  /** For what takes longer than the user should wait: the queued request gets it while it lies in the outbox. */
  getLateDataValues?(): Promise<RemoteActionDataValue[]>;
}
