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
 */
export class IdIndex<T extends KEZRecord> {
  private list?: readonly T[];
  private records = new Map<unknown, T[]>();

  constructor(
    private readonly published: { readonly value: readonly T[] | undefined },
    private readonly part: (part: unknown) => unknown = ID_MATCH.strict,
  ) {}

  find(id: KEZObjectId | null | undefined): T | undefined {
    if (!id) return undefined;
    if (this.list !== this.published.value) this.index(this.published.value);
    return this.records.get(this.keyOf(id))?.find((record) => hasId(record, id, this.part));
  }

  private index(list: readonly T[] | undefined): void {
    this.list = list;
    this.records = new Map();
    for (const record of list ?? []) {
      const key = this.keyOf(record.id);
      const sameKey = this.records.get(key);
      if (sameKey) sameKey.push(record);
      else this.records.set(key, [record]);
    }
  }

  private keyOf({ kezId, secondaryId }: KEZObjectId): unknown {
    return this.part(kezId) ?? this.part(secondaryId);
  }
}

export function hasId(
  record: KEZRecord,
  id: KEZObjectId,
  part: (part: unknown) => unknown = ID_MATCH.strict,
): boolean {
  return part(record.id.kezId) === part(id.kezId) && part(record.id.secondaryId) === part(id.secondaryId);
}
