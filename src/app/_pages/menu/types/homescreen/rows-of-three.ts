import type { MenuEntry } from '../../../../_model/menu-entry';

/** Up to three entries to a row; a separator has one of its own. */
export function rowsOfThree(entries: readonly MenuEntry[]): MenuEntry[][] {
  const rows: MenuEntry[][] = [];
  let open: MenuEntry[] | undefined;
  for (const entry of entries) {
    if (entry.kind === 'separatoritem') {
      rows.push([entry]);
      open = undefined;
    } else {
      if (!open || open.length === 3) rows.push((open = []));
      open.push(entry);
    }
  }
  return rows;
}
