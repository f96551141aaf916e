import { isValueSet } from './values';

/** A number that may arrive as text, also with a decimal comma. What is no number is none. */
export function toAmount(value: unknown): number | undefined {
  const amount = typeof value === 'string' ? Number(value.trim().replace(',', '.') || NaN) : value;
  return typeof amount === 'number' && isValueSet(amount) && !Number.isNaN(amount) ? amount : undefined;
}
