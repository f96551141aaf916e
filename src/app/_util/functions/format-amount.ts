import { isValueSet, toText } from './values';

const EUROS = new Intl.NumberFormat('de', { minimumFractionDigits: 2, maximumFractionDigits: 2 });

/** "1.234,50" in every language of the app. Nothing for no value; a text stays as it is. */
export function formatAmount(value: unknown): string {
  return typeof value === 'number' && isValueSet(value) ? EUROS.format(value) : toText(value);
}
