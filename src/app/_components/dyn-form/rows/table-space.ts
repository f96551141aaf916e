import {
  afterNextRender,
  computed,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  Signal,
  signal,
} from '@angular/core';
import type { Space } from './table-layout';

/** Called in the constructor of a table: tells how much room it has, and how high its parts are. */
export function injectTableSpace(headings: Signal<ElementRef<HTMLElement> | undefined>) {
  const { nativeElement } = inject<ElementRef<HTMLElement>>(ElementRef);
  const headingsHeight = signal(0);
  /** Of what stays above them at the top of the form. */
  const stuckHeight = signal(0);
  /** Of rows that were never drawn. */
  const rowHeight = signal<number | undefined>(undefined);
  const width = signal(document.documentElement.clientWidth);
  const rem = parseFloat(getComputedStyle(document.documentElement).fontSize) || 16;
  let form: Element | null = null;
  const sizes = new ResizeObserver((entries) => {
    for (const { target, contentRect, borderBoxSize } of entries) {
      if (target === form) stuckHeight.set(labelHeight(form, nativeElement));
      else if (target !== nativeElement) headingsHeight.set(borderBoxSize[0]?.blockSize ?? 0);
      // Behind another page there is none.
      else if (contentRect.width) width.set(contentRect.width);
    }
    if (!rowHeight()) rowHeight.set(usualHeight(nativeElement));
  });
  sizes.observe(nativeElement);
  inject(DestroyRef).onDestroy(() => sizes.disconnect());
  // It grows with every label that takes another line or appears.
  afterNextRender(() => {
    form = nativeElement.closest('.app-form');
    if (form) sizes.observe(form);
  });
  effect(() => {
    const element = headings()?.nativeElement;
    if (element) sizes.observe(element);
  });
  return {
    space: computed((): Space => ({ width: width(), rem })),
    headingsHeight: headingsHeight.asReadonly(),
    stuckHeight: stuckHeight.asReadonly(),
    rowHeight: rowHeight.asReadonly(),
  };
}

/** Of the last label above the table that sticks to the top of the form: the table's headings stand below it. */
function labelHeight(form: Element, table: Element): number {
  const labels = [...form.querySelectorAll(':scope > .sticky > app-label-form-field > .sticky')];
  const above = labels.findLast(
    (label) => label.compareDocumentPosition(table) & Node.DOCUMENT_POSITION_FOLLOWING,
  );
  return above?.getBoundingClientRect().height ?? 0;
}

/** Of the rows that are drawn first. */
function usualHeight(table: Element): number | undefined {
  const heights = [...table.querySelectorAll('.drawn')].map((row) => row.clientHeight);
  return heights.length ? heights.reduce((sum, height) => sum + height, 0) / heights.length : undefined;
}
