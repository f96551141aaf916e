import { setTimeout as wait } from 'node:timers/promises';
import { inspect } from 'node:util';
import type { Locator } from 'playwright-core';

const PAUSE_MS = 50;
/** Less than a test may take: whoever reads only that one took too long does not know what was missing. */
const PATIENCE_MS = 90_000;

/** Looks again and again until what it sees is right, and gives that. Fails with what it saw last. */
export async function until<T>(
  what: string,
  look: () => T | Promise<T>,
  isRight: (seen: T) => unknown = Boolean,
): Promise<T> {
  const end = performance.now() + PATIENCE_MS;
  for (;;) {
    const seen = await look();
    if (isRight(seen)) return seen;
    if (performance.now() > end)
      throw new Error(`Waited in vain until ${what}. Seen last: ${inspect(seen, { maxStringLength: 200 })}`);
    await wait(PAUSE_MS);
  }
}

/** An input shows a new value a moment after whatever changed it. */
export async function untilFilled(input: Locator, value: string): Promise<void> {
  await until(
    `the input has the value "${value}"`,
    () => input.inputValue(),
    (seen) => seen === value,
  );
}
