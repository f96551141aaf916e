import { isArray, isDict } from './values';

/** Deep equality of plain values, lists and records. A member that holds undefined counts as missing. */
export function equals(a: unknown, b: unknown): boolean {
  if (a === b) return true;
  if (Number.isNaN(a) && Number.isNaN(b)) return true;
  if (isArray(a) && isArray(b))
    return a.length === b.length && a.every((element, index) => equals(element, b[index]));
  if (isDict(a) && isDict(b))
    return [...Object.keys(a), ...Object.keys(b)].every((key) => equals(a[key], b[key]));
  return false;
}
