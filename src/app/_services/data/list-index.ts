import type { BehaviorSubject } from 'rxjs';
import { groupBy } from '../../_util/functions/group-by';

/** Finds the records of a published list that have something in common, without a walk through the list. */
export class ListIndex<T, K> {
  private groups?: Map<K, T[]> | undefined;

  constructor(
    private readonly published: BehaviorSubject<T[]>,
    private readonly keyOf: (record: T) => K,
  ) {
    published.subscribe(() => (this.groups = undefined));
  }

  /** In the order of the list. */
  get(key: K): T[] {
    this.groups ??= groupBy(this.published.value, this.keyOf);
    return [...(this.groups.get(key) ?? [])];
  }
}
