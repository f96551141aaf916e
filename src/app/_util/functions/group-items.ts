import { isLabelObject } from './label-format';
import { toText } from './values';

export interface ItemGroup<T> {
  title: string;
  items: T[];
}

/** Groups list items by an attribute of the server object that each stands for, in order of appearance. */
export function groupDataListItems<T extends { id?: unknown }>(
  items: readonly T[],
  attribute: string,
  prefix = '',
): ItemGroup<T>[] {
  const groups = new Map<string, ItemGroup<T>>();
  for (const item of items) {
    const title = prefix + (isLabelObject(item.id) ? toText(item.id.getValueFromObject(attribute)) : '');
    const group = groups.get(title);
    if (group) group.items.push(item);
    else groups.set(title, { title, items: [item] });
  }
  return [...groups.values()];
}
