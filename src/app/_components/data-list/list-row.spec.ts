/*
 * Exercises how rows answer a search or filter and how `arrange` carries them over to new items.
 * Tests start from `NO_ROWS`; the later ones pass an earlier result back in, because kept rows and
 * a dragged order only show between two calls.
 */
import type { DataListGroup, DataListItem } from '../../_model/data-list-item';
import { arrange, isUpToDate, NO_ROWS, Rows } from './list-row';

const translate = (key: string) => ({ GREETING: 'Grüezi' })[key] ?? '';
const list = (...items: DataListItem[]): DataListGroup[] => [{ items }];
/**
 * Rows are recognised by `kezId` and `objRef` inside the nested `id`, so a new title alone does
 * not make a new object.
 */
const job = (kezId: number, title: string, more: DataListItem = {}): DataListItem => ({
  id: { id: { kezId, objRef: 'kez/ServiceJob' } },
  title,
  ...more,
});
const titles = ({ ordered }: Rows) => ordered.map(({ title }) => title);

describe('The rows of a list', () => {
  it.each([
    { term: 'mü', item: { title: 'MÜLLER' }, found: true },
    { term: 'grüezi', item: { title: 'GREETING', titleTranslate: true }, found: true },
    { term: 'greeting', item: { title: 'GREETING', titleTranslate: true }, found: false },
    { term: 'urgent', item: { title: 'Pump', keywords: 'Urgent' }, found: true },
    { term: '4711', item: { title: 'Pump', note: '4711' }, found: false },
    { term: 'x', item: { title: 'Other place', alwaysShowInFilter: true }, found: true },
  ])('are found by "$term": $found', ({ term, item, found }) => {
    expect(arrange(list(item), NO_ROWS, translate).base[0]?.matches(term)).toBe(found);
  });

  it('pass a filter whose value they contain exactly', () => {
    const [row] = arrange(
      list({ title: 'a', keywords: 'JSID_12 FILTER_A', alwaysShowInFilter: true }),
      NO_ROWS,
      translate,
    ).base;
    // Values are compared as case-sensitive substrings: `JSID_1` is found within `JSID_12`,
    // `FILTER_a` is not found. An empty list matches nothing, even with `alwaysShowInFilter`.
    expect(
      [['JSID_1'], ['FILTER_a'], [], ['no', 'JSID_12']].map((values) => row?.containsOneOf(values)),
    ).toEqual([true, false, false, true]);
  });

  it('keep a dragged order and take new objects while the texts are the same', () => {
    const first = arrange(list(job(1, 'a'), job(2, 'b'), job(3, 'c')), NO_ROWS, translate);
    const dragged: Rows = { base: first.base, ordered: [...first.ordered].reverse() };
    const newItems = list(job(1, 'a', { leftIcon: 'car' }), job(7, 'b'), job(3, 'c'));
    // Texts agree position by position, so the order c, b, a stays, and object 7 takes the middle
    // place of object 2.
    const same = arrange(newItems, dragged, translate);
    expect(titles(same)).toEqual(['c', 'b', 'a']);
    expect(same.ordered[2]?.item.leftIcon).toBe('car');
    expect(same.ordered[1]?.item.id).toMatchObject({ id: { kezId: 7 } });
    // One differing text, `B` for `b`, is enough to fall back to the order of the items.
    expect(titles(arrange(list(job(1, 'a'), job(2, 'B'), job(3, 'c')), dragged, translate))).toEqual([
      'a',
      'B',
      'c',
    ]);
  });

  it('stay the same for an object whose text or place changes', () => {
    const before = arrange(list(job(1, 'a'), job(2, 'b'), job(2, 'twice')), NO_ROWS, translate);
    // The second item with `kezId` 2 gets a numbered key, so both find their own rows again by
    // order of appearance.
    const after = arrange(list(job(3, 'new'), job(2, 'changed'), job(2, 'twice')), before, translate);
    expect(after.base.map((row) => before.base.indexOf(row))).toEqual([-1, 1, 2]);
  });

  it('notice what the screen changes in place', () => {
    const groups = list(job(1, 'a'), job(2, 'b'));
    const rows = arrange(groups, NO_ROWS, translate);
    expect(isUpToDate(groups, rows)).toBe(true);
    const [first] = groups[0]?.items ?? [];
    if (first) first.subtitle = 'late';
    expect(isUpToDate(groups, rows)).toBe(false);
    // Takes over the late subtitle, so that the next check can fail only because of the removed
    // item.
    const again = arrange(groups, rows, translate);
    groups[0]?.items.pop();
    expect(isUpToDate(groups, again)).toBe(false);
  });
});
