import { DestroyRef, ElementRef, inject, Injectable, Signal, signal, WritableSignal } from '@angular/core';
import { scrollingElement } from './sideways.directive';

/** How far from the screen rows are drawn: what a quick finger scrolls while the browser draws. */
const MARGIN = '400px 0px';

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
  private readonly table = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly rows = new WeakMap<Element, WatchedRow>();
  private observer: IntersectionObserver | undefined;

  constructor() {
    inject(DestroyRef).onDestroy(() => this.observer?.disconnect());
  }

  watch(element: Element): Nearness {
    // Without the element that scrolls as its root the margin would have no effect.
    this.observer ??= new IntersectionObserver((entries) => this.look(entries), {
      root: scrollingElement(this.table),
      rootMargin: MARGIN,
    });
    const row: WatchedRow = { isNear: signal(false), height: signal(undefined) };
    this.rows.set(element, row);
    this.observer.observe(element);
    return { ...row, draw: () => row.isNear.set(true) };
  }

  forget(element: Element): void {
    this.observer?.unobserve(element);
  }

  private look(entries: readonly IntersectionObserverEntry[]): void {
    for (const { target, isIntersecting, boundingClientRect } of entries) {
      const row = this.rows.get(target);
      if (!row || isIntersecting === row.isNear()) continue;
      // Behind another page, rows have no height.
      if (!isIntersecting && (!boundingClientRect.height || target.matches(':focus-within'))) continue;
      if (!isIntersecting) row.height.set(boundingClientRect.height);
      row.isNear.set(isIntersecting);
    }
  }
}
