import type { KEZRecord } from '../../_model/kez-record';

/** Of two records with the same server id only the later one, at its later place: as a table keeps them. */
export function uniqueRecords<T extends KEZRecord>(...lists: readonly T[][]): T[] {
  const unique = new Map<unknown, T>();
  for (const list of lists)
    for (const record of list) {
      const key = record.id.kezId || record;
      unique.delete(key);
      unique.set(key, record);
    }
  return [...unique.values()];
}
