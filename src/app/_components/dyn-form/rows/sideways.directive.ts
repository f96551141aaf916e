import { DestroyRef, Directive, ElementRef, inject } from '@angular/core';

/**
 * Scrolls the parts of a table sideways, all as one. Nothing inside an element that scrolls can stick to the page: so the
 * headings and the rows of each group are such elements of their own.
 *
 * Each `class="part"` scrolls. In it the cells `box` and `name` stay in place, and the children of `marks` are where it comes
 * to rest (`theme/tables.css`).
 */
@Directive({ selector: '[appSideways]', exportAs: 'sideways' })
export class SidewaysDirective {
  private readonly table = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  /** Where this object has put the others. Their events come later, when the leading part is further on. */
  private readonly placed = new WeakMap<Element, number>();
  private left = 0;

  constructor() {
    // Listeners of a template would look for changes at each step.
    const end = new AbortController();
    inject(DestroyRef).onDestroy(() => end.abort());
    const options = { capture: true, passive: true, signal: end.signal };
    const { table } = this;
    table.addEventListener('scroll', ({ target }) => this.follow(target), options);
    for (const type of ['touchstart', 'pointerdown', 'wheel', 'focusin'])
      table.addEventListener(type, ({ target }) => this.lead(partOf(target)), options);
    table.addEventListener('focusin', ({ target }) => this.bringOut(target), { signal: end.signal });
    // New parts begin where the others are. Before the browser has laid them out, that would be done for it alone.
    const size = new ResizeObserver(() => this.moveOthers(undefined));
    size.observe(table);
    end.signal.addEventListener('abort', () => size.disconnect());
  }

  /** Scrolls the cell of an element to where nothing covers it. */
  bringOut(target: EventTarget | null): void {
    if (!(target instanceof Element)) return;
    const part = partOf(target);
    const cell = target.closest('[role=cell]');
    if (!part || !cell) return;
    // A cell may be higher than what is free of the screen.
    this.bringBelowHeadings(target);
    if (cell.matches('.box, .name')) return;
    const edge = part.getBoundingClientRect();
    const { left, right, top } = cell.getBoundingClientRect();
    const line = cell.closest('.below');
    if (line) {
      // It scrolls with the table, but no further than to its own end.
      if (left < edge.left - 1) part.scrollLeft = left - line.getBoundingClientRect().left;
      else if (right > edge.right + 1) part.scrollLeft += right - edge.right;
      this.follow(part);
      return;
    }
    // In large type the name stands above the cell.
    const beside = [...(cell.parentElement?.querySelectorAll(':scope > :is(.box, .name)') ?? [])]
      .map((element) => element.getBoundingClientRect())
      .filter(({ bottom }) => bottom > top + 1);
    const cover = Math.max(edge.left, ...beside.map((place) => place.right));
    if (left >= cover - 1 && right <= edge.right + 1) return;
    // The last place at which its start is free, unless its end is already at an earlier one.
    const start = left + part.scrollLeft - cover;
    const end = right + part.scrollLeft - edge.right;
    const rests = [...part.querySelectorAll<HTMLElement>(':scope > .marks > *')]
      .map((mark) => mark.offsetLeft)
      .filter((rest) => rest <= start + 1);
    part.scrollLeft =
      (left < cover ? rests.at(-1) : rests.find((rest) => rest >= end - 1)) ?? rests.at(-1) ?? start;
    // Its event comes later. Until then, this part would be put back to where the table was.
    this.follow(part);
  }

  private bringBelowHeadings(target: Element): void {
    const covers = [...this.table.querySelectorAll('.stays')]
      .filter((element) => !element.contains(target) && element.parentElement?.contains(target))
      .map((element) => element.getBoundingClientRect().bottom);
    const hidden = Math.max(...covers) - target.getBoundingClientRect().top;
    if (hidden > 0) scrollingElement(this.table)?.scrollBy(0, -hidden);
  }

  /** Only the part that the finger moves comes to rest by itself: the others would jump ahead. */
  private lead(part: Element | null): void {
    if (!part || part.classList.contains('leads')) return;
    this.table.querySelector('.leads')?.classList.remove('leads');
    part.classList.add('leads');
  }

  private follow(part: EventTarget | null): void {
    if (!(part instanceof Element) || !part.classList.contains('part')) return;
    if (Math.abs(part.scrollLeft - (this.placed.get(part) ?? -1)) < 1) return;
    this.placed.delete(part);
    this.left = part.scrollLeft;
    this.moveOthers(part);
  }

  private moveOthers(leading: Element | undefined): void {
    for (const part of this.table.querySelectorAll('.part')) {
      // To write the same again would stop a part that is still on its way.
      if (part === leading || Math.abs(part.scrollLeft - this.left) < 1) continue;
      part.scrollLeft = this.left;
      this.placed.set(part, part.scrollLeft);
    }
    const part = leading ?? this.table.querySelector('.part');
    const hasMore = !!part && part.scrollLeft + part.clientWidth < part.scrollWidth - 1;
    this.table.classList.toggle('has-more', hasMore);
  }
}

/** What scrolls the page, also where that is inside a component of the toolkit. */
export function scrollingElement(element: Element): Element | null {
  for (let each: Element | null = element; each; each = above(each)) {
    if (/auto|scroll/.test(getComputedStyle(each).overflowY)) return each;
  }
  return null;
}

function above(element: Element): Element | null {
  const root = element.getRootNode();
  return element.assignedSlot ?? element.parentElement ?? (root instanceof ShadowRoot ? root.host : null);
}

function partOf(target: EventTarget | null): HTMLElement | null {
  return target instanceof Element ? target.closest<HTMLElement>('.part') : null;
}
