import type { DataListItem } from '../../_model/data-list-item';
import type { TagTemplateElement } from '../../_model/tag-template-element';
import { groupBy } from '../../_util/functions/group-by';
import { sortedByText } from '../../_util/functions/sorted-by-text';

/** The key of the tags that have no other above them. */
export const TOP_LEVEL = -1;

type Click = (tag: TagTemplateElement) => Promise<unknown>;

/** The rows of each level of the tree, under the id of the tag above them. */
export function tagLevels(
  tags: readonly TagTemplateElement[],
  clicked: { group: Click; leaf: Click },
): ReadonlyMap<number, DataListItem[]> {
  const levels = groupBy(tags, ({ parent }) => parent?.getKezId() ?? TOP_LEVEL);
  const toItem = (tag: TagTemplateElement): DataListItem => {
    const isGroup = levels.has(tag.getKezId() ?? TOP_LEVEL);
    return {
      id: tag,
      title: tag.displayLabel,
      titleTranslate: false,
      leftIcon: 'pricetag',
      click: () => void (isGroup ? clicked.group(tag) : clicked.leaf(tag)),
      ...(isGroup ? { rightIcon: 'chevron-forward' } : badgeOf(tag)),
    };
  };
  return new Map(
    [...levels].map(([level, children]) => [
      level,
      sortedByText(children, ({ displayLabel }) => displayLabel).map(toItem),
    ]),
  );
}

/** How many photos there are. */
function badgeOf({ required, _state }: TagTemplateElement): Partial<DataListItem> {
  const counter = _state?.counter ?? 0;
  const colour = () => {
    if (required && !counter) return 'danger';
    return counter === 1 && _state?.notpossible ? 'medium' : 'success';
  };
  return { note: String(counter), noteType: 'badge', noteColor: colour() };
}
