import { DestroyRef, inject, Injectable, Signal, signal } from '@angular/core';

/** What was picked in the searches of a form and not added yet: submitted now, it would be lost unseen. */
@Injectable()
export class PickedEntries {
  /** The user has tried to submit the form without them. */
  readonly areMissed = signal(false);
  private readonly searches = new Set<Signal<unknown>>();

  /** Called in a constructor. */
  watch(picked: Signal<unknown>): void {
    this.searches.add(picked);
    inject(DestroyRef).onDestroy(() => this.searches.delete(picked));
  }

  /** Gives whether there are any, and lets their searches say so. */
  check(): boolean {
    const areLeft = [...this.searches].some((picked) => picked() !== undefined);
    this.areMissed.set(areLeft);
    return areLeft;
  }
}
