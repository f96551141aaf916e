import { isValueSet } from './values';

/** A number that may arrive as text, also with a decimal comma. What is no number is none. */
export function toAmount(value: unknown): number | undefined {
  const amount = typeof value === 'string' ? Number(value.trim().replace(',', '.') || NaN) : value;
  return typeof amount === 'number' && isValueSet(amount) && !Number.isNaN(amount) ? amount : undefined;
}

/** Without the last digits that fractions such as 0.1 + 0.2 bring along. */
export function addAmounts(...amounts: (number | undefined)[]): number {
  const sum = amounts.reduce<number>((total, amount = 0) => total + amount, 0);
  return Math.round(sum * 1e6) / 1e6;
}
