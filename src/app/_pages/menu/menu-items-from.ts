import type { MenuEntry } from '../../_model/menu-entry';
import { recordsFromJson } from '../../_util/functions/from-json';

/** Reads the entries that a menu page hands to the next one in the address. */
export function menuItemsFrom(text: string | undefined): MenuEntry[] {
  return recordsFromJson(text);
}
