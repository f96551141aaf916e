import { computed, untracked } from '@angular/core';

/** Between two looks at what is entered. A battery that runs out costs no more than what came since. */
const PAUSE_MS = 500;

/**
 * Saves whenever the values have changed and then stayed the same for a moment. It looks from time to time: to gather all
 * values at each key would make typing slow in a long form.
 * @returns what ends it
 */
export function saveAfterTyping(gather: () => unknown, save: () => void): () => void {
  const values = computed(gather);
  let seen = untracked(values);
  let saved = seen;
  const timer = setInterval(() => {
    const present = values();
    if (present === seen && present !== saved) {
      saved = present;
      save();
    }
    seen = present;
  }, PAUSE_MS);
  return () => clearInterval(timer);
}
