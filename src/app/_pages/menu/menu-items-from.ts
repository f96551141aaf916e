import type { MenuEntry } from '../../_model/menu-entry';
import { isArray, isDict } from '../../_util/functions/values';

/** Reads the entries that a menu page hands to the next one in the address. Whatever is no list of entries is none. */
export function menuItemsFrom(text: string | undefined): MenuEntry[] {
  try {
    const entries: unknown = JSON.parse(text ?? '[]');
    return isArray(entries) ? (entries.filter(isDict) as unknown as MenuEntry[]) : [];
  } catch {
    return [];
  }
}
