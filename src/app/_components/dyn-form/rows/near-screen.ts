import { DestroyRef, ElementRef, inject, Injectable, Signal, signal, WritableSignal } from '@angular/core';
import { scrollingElement } from './sideways.directive';

/** How far from the screen rows are drawn: what a quick finger scrolls while the browser draws. */
const MARGIN = 300;

export interface Nearness {
  readonly isNear: Signal<boolean>;
  /** In pixels, since the row was last drawn. */
  readonly height: Signal<number | undefined>;
  /** Draws the row wherever it is. */
  draw(): void;
}

interface WatchedRow {
  isNear: WritableSignal<boolean>;
  height: WritableSignal<number | undefined>;
}

/** Tells the rows of a table which of them are near the screen. The others need not be drawn. */
@Injectable()
export class NearScreen {
  /** Of the rows that are not yet in sight: more would hold up the scrolling on a slow phone. */
  rowsPerFrame = 2;
  private readonly table = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly rows = new WeakMap<Element, WatchedRow>();
  /** Which are to be drawn, or no longer. */
  private readonly later = new Map<Element, boolean>();
  private frame = 0;
  private observer: IntersectionObserver | undefined;

  constructor() {
    inject(DestroyRef).onDestroy(() => {
      this.observer?.disconnect();
      cancelAnimationFrame(this.frame);
    });
  }

  /** Called while the row's component is made. It lasts as long as that. */
  watch(element: Element): Nearness {
    // Without the element that scrolls as its root the margin would have no effect.
    this.observer ??= new IntersectionObserver((entries) => this.look(entries), {
      root: scrollingElement(this.table),
      rootMargin: `${MARGIN}px 0px`,
    });
    const row: WatchedRow = { isNear: signal(false), height: signal(undefined) };
    this.rows.set(element, row);
    this.observer.observe(element);
    inject(DestroyRef).onDestroy(() => this.observer?.unobserve(element));
    return { ...row, draw: () => row.isNear.set(true) };
  }

  private look(entries: readonly IntersectionObserverEntry[]): void {
    for (const { target, isIntersecting, boundingClientRect: place, rootBounds } of entries) {
      const row = this.rows.get(target);
      if (!row) continue;
      // Behind another page, rows have no height.
      if (!isIntersecting && row.isNear() && place.height) row.height.set(place.height);
      const isInSight =
        isIntersecting &&
        (!rootBounds || (place.bottom > rootBounds.top + MARGIN && place.top < rootBounds.bottom - MARGIN));
      this.later.delete(target);
      if (isInSight) row.isNear.set(true);
      else if (isIntersecting !== row.isNear()) this.later.set(target, isIntersecting);
    }
    this.goOn();
  }

  private goOn(): void {
    if (this.frame || !this.later.size) return;
    this.frame = requestAnimationFrame(() => {
      this.frame = 0;
      let changed = 0;
      for (const [element, isNear] of this.later) {
        this.later.delete(element);
        const row = this.rows.get(element);
        if (!row) continue;
        // What somebody types into stays.
        if (!isNear && (!row.height() || element.matches(':focus-within'))) continue;
        row.isNear.set(isNear);
        if (++changed >= this.rowsPerFrame) break;
      }
      this.goOn();
    });
  }
}
