import { randomUUID } from 'node:crypto';

const KEPT_CURSORS = 1000;

/** Hands out long lists page by page. A page can be asked for again, as after a lost reply. */
export class Pager {
  private readonly open = new Map<string, { list: readonly unknown[]; from: number }>();
  private readonly pageSize: number;

  constructor(pageSize: number) {
    this.pageSize = pageSize;
  }

  first(list: readonly unknown[]): unknown[] {
    return this.page(list, 0);
  }

  /** Nothing for a cursor that this server never gave out, or gave out too long ago. */
  next(cursor: unknown): unknown[] | undefined {
    const place = this.open.get(String(cursor));
    return place && this.page(place.list, place.from);
  }

  private page(list: readonly unknown[], from: number): unknown[] {
    const to = from + this.pageSize;
    const page = list.slice(from, to);
    return to < list.length ? [...page, { '#nextid': this.remember(list, to) }] : page;
  }

  private remember(list: readonly unknown[], from: number): string {
    const cursor = randomUUID();
    this.open.set(cursor, { list, from });
    for (const oldest of this.open.keys()) {
      if (this.open.size <= KEPT_CURSORS) break;
      this.open.delete(oldest);
    }
    return cursor;
  }
}
