/*
 * Checks how `tagLevels` splits a flat list of tags into the rows of each level, and which badge a
 * tag without children gets. The tags are made by `tag`, which links a child to its parent by id
 * alone.
 */
import type { TagState } from '../../_model/tag-state';
import { TagTemplateElement } from '../../_model/tag-template-element';
import { TOP_LEVEL, tagLevels } from './tag-levels';

interface Made {
  parent?: number;
  required?: boolean;
  state?: Partial<TagState>;
}

function tag(id: number, label: string, { parent, required, state }: Made = {}): TagTemplateElement {
  const element = TagTemplateElement.fromDto({
    ...{ id, label, required: required ?? false },
    ...(parent !== undefined && { parent: { id: parent } }),
  });
  if (state) element._state = state as TagState;
  return element;
}

it('shows a level of the tree at a time, sorted, and leads on from groups', async () => {
  const opened: string[] = [];
  const open = (kind: string) => async (element: TagTemplateElement) =>
    opened.push(`${kind} ${element.label}`);
  // Alpha has the id 2, which two tags name as their parent, so it is a group. Nothing points to
  // Beta, which makes it a leaf with a badge.
  const levels = tagLevels(
    [tag(1, 'Beta'), tag(2, 'Alpha'), tag(3, 'Two', { parent: 2 }), tag(4, 'One', { parent: 2 })],
    { group: open('group'), leaf: open('leaf') },
  );
  const titles = (level: number) => levels.get(level)?.map(({ title }) => title);
  // Beta has no level of its own: the map holds no entry for it, not an empty list.
  expect([titles(TOP_LEVEL), titles(2), titles(1)]).toEqual([['Alpha', 'Beta'], ['One', 'Two'], undefined]);

  const top = levels.get(TOP_LEVEL) ?? [];
  expect(top.map(({ rightIcon, note }) => [rightIcon, note])).toEqual([
    ['chevron-forward', undefined],
    [undefined, '0'],
  ]);
  // The row's click returns nothing to wait for. The entries are there in time because `open`
  // pushes as soon as it is called.
  for (const item of top) await item.click?.(item.id);
  expect(opened).toEqual(['group Alpha', 'leaf Beta']);
});

// No photo is 'danger' only where one is required. The mark `notpossible` gives 'medium' at
// exactly one photo, so a count of 3 is 'success' again.
it.each<[Made, string, string]>([
  [{ required: true }, '0', 'danger'],
  [{ required: true, state: { counter: 0 } }, '0', 'danger'],
  [{}, '0', 'success'],
  [{ required: true, state: { counter: 2 } }, '2', 'success'],
  [{ required: true, state: { counter: 1, notpossible: true } }, '1', 'medium'],
  [{ required: true, state: { counter: 3, notpossible: true } }, '3', 'success'],
])('counts the photos of %o', (made, note, noteColor) => {
  const nothing = async () => undefined;
  const levels = tagLevels([tag(1, 'Tag', made)], { group: nothing, leaf: nothing });
  expect(levels.get(TOP_LEVEL)).toMatchObject([{ note, noteColor }]);
});
