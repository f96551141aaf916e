import type { RemoteActionData } from './remote-action';

/** A member of a request's body. */
export interface RemoteActionDataValue {
  key: string;
  value: unknown;
}

/** A later value replaces an earlier one of the same key. */
export function mergeDataValues(data: RemoteActionData, values: readonly RemoteActionDataValue[]): void {
  for (const { key, value } of values) data[key] = value;
}
