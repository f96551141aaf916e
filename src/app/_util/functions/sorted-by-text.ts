const collator = new Intl.Collator();

/** A sorted copy, as the user's language has it. Reads each text once: it may have to be put together. */
export function sortedByText<T>(
  items: readonly T[],
  textOf: (item: T) => string | undefined,
  direction: 1 | -1 = 1,
): T[] {
  const entries = items.map((item) => ({ item, text: textOf(item) ?? '' }));
  entries.sort((a, b) => collator.compare(a.text, b.text) * direction);
  return entries.map(({ item }) => item);
}
