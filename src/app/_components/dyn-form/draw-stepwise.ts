import { computed, effect, Signal, signal } from '@angular/core';

/** The first entries at once and the rest frame by frame: a long list does not keep the screen waiting. */
export function drawStepwise<T>(list: Signal<readonly T[]>, step = 10): Signal<readonly T[]> {
  const count = signal(step);
  effect(() => {
    if (count() < list().length) requestAnimationFrame(() => count.update((drawn) => drawn + step));
  });
  return computed(() => list().slice(0, count()));
}
