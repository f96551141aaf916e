import { isArray, isDict } from './values';

/** Reads a list of records that a page hands to the next one in the address. Whatever is no such list is empty. */
export function recordsFromJson(text: string | undefined): Record<string, unknown>[] {
  try {
    const records: unknown = JSON.parse(text ?? '[]');
    return isArray(records) ? records.filter(isDict) : [];
  } catch {
    return [];
  }
}
