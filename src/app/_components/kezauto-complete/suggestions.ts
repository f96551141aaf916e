export interface Suggestion<T> {
  /** May hold markup. */
  name: string;
  /** Searched like the name, never shown. */
  searchfield: string;
  object: T;
  bold?: boolean;
}

export interface SuggestionFilter<T> {
  /** A shorter query leaves out none. */
  minQueryLength: number;
  maxResults: number;
  additionalFilterFunc?: ((object: T) => boolean) | undefined;
}

/** In the order of the entries. Goes no further than needed: a catalogue may have 50,000. */
export function findSuggestions<T>(
  entries: readonly Suggestion<T>[],
  query: string,
  { minQueryLength, maxResults, additionalFilterFunc }: SuggestionFilter<T>,
): Suggestion<T>[] {
  const term = query.length < minQueryLength ? '' : query.toLowerCase();
  const found: Suggestion<T>[] = [];
  for (const entry of entries) {
    if (found.length >= maxResults) break;
    const isMatch =
      !term || entry.name.toLowerCase().includes(term) || entry.searchfield.toLowerCase().includes(term);
    if (isMatch && (additionalFilterFunc?.(entry.object) ?? true)) found.push(entry);
  }
  return found;
}
