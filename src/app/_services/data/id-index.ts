import type { BehaviorSubject } from 'rxjs';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { KEZRecord } from '../../_model/kez-record';
import { toText } from '../../_util/functions/values';

/** How lookups compare the parts of ids. */
export const ID_MATCH = {
  /** The same type and value. */
  strict: (part: unknown) => part,
  /** The number 17 matches the text "17", and null an absent part. */
  loose: (part: unknown) => toText(part) || undefined,
};

/**
 * Finds the first record of a published list that has both parts of an id; `objRef` is not compared. Labels
 * of long lists look up an object for every row, so each published list is indexed once, at its first lookup.
 * A list that was changed in place counts as new when it is published again.
 */
export class IdIndex<T extends KEZRecord> {
  private records?: Map<unknown, T[]> | undefined;

  constructor(
    private readonly published: BehaviorSubject<T[]> | BehaviorSubject<T[] | undefined>,
    private readonly part: (part: unknown) => unknown = ID_MATCH.strict,
  ) {
    published.subscribe(() => (this.records = undefined));
  }

  find(id: KEZObjectId | null | undefined): T | undefined {
    if (!id) return undefined;
    this.records ??= this.index();
    return this.records.get(this.keyOf(id))?.find((record) => hasId(record, id, this.part));
  }

  private index(): Map<unknown, T[]> {
    const records = new Map<unknown, T[]>();
    for (const record of this.published.value ?? []) {
      const key = this.keyOf(record.id);
      const sameKey = records.get(key);
      if (sameKey) sameKey.push(record);
      else records.set(key, [record]);
    }
    return records;
  }

  private keyOf({ kezId, secondaryId }: KEZObjectId): unknown {
    return this.part(kezId) ?? this.part(secondaryId);
  }
}

export function hasId(
  record: { readonly id: KEZObjectId },
  id: KEZObjectId,
  part: (part: unknown) => unknown = ID_MATCH.strict,
): boolean {
  return part(record.id.kezId) === part(id.kezId) && part(record.id.secondaryId) === part(id.secondaryId);
}
