import { groupBy } from './group-by';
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
  const titleOf = ({ id }: T) => prefix + (isLabelObject(id) ? toText(id.getValueFromObject(attribute)) : '');
  return [...groupBy(items, titleOf)].map(([title, group]) => ({ title, items: group }));
}
