import type { KEZRecord } from '../../_model/kez-record';

/** Of two records with the same server id only the later one, at the place of the first: as they are stored. */
export function uniqueRecords<T extends KEZRecord>(...lists: readonly T[][]): T[] {
  const unique = new Map<unknown, T>();
  for (const list of lists) for (const record of list) unique.set(record.id.kezId || record, record);
  return [...unique.values()];
}
