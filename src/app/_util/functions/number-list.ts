import { toText } from './values';

/** Reads numbers that are joined by ",". Nothing gives an empty list. */
export function numberList(text: unknown): number[] {
  const numbers = toText(text);
  return numbers ? numbers.split(',').map(Number) : [];
}
