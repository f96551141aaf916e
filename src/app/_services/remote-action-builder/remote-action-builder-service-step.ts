import type { RemoteActionDataValue } from './remote-action-data-value';

/** Adds to a request what the device knows, without asking the user. */
export interface RemoteActionBuilderServiceStep {
  /** A rejection ends the building of the request. */
  getDataValues(): Promise<RemoteActionDataValue[]>;
}
