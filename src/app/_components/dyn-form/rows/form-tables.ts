import { DestroyRef, inject, Injectable, signal } from '@angular/core';

/** Brings what lacks an answer into sight. */
type Reveal = () => Promise<void>;

/** What a form needs of its tables, which draw only the rows near the screen. */
@Injectable()
export class FormTables {
  /** While a picture of the form is taken, they draw all rows and columns. */
  readonly areWhole = signal(false);
  private readonly tables = new Map<Element, Reveal>();

  /** Called in a constructor. */
  add(element: Element, revealFault: Reveal): void {
    this.tables.set(element, revealFault);
    inject(DestroyRef).onDestroy(() => this.tables.delete(element));
  }

  /** Nothing for an element that is no table. */
  revealFault(element: Element): Promise<void> | undefined {
    return this.tables.get(element)?.();
  }
}
