/*
 * Checks what layOutWeek makes of a five-day week on screens from a small phone to a tablet. The
 * table covers widths and stacking, the last test the places at which scrolling comes to rest.
 */
import { layOutWeek } from './week-layout';

const week = { days: 5, endWidth: 48 };

// In the first case the name gets 0.4 * 390 = 156, and the day 390 - 156 - 28 = 206.
it.each([
  ['one whole day and a glimpse of the next on a phone', 390, 16, {}, { nameWidth: 156, dayWidth: 206 }],
  ['a narrow name on the smallest phone', 320, 16, {}, { nameWidth: 100, dayWidth: 200 }],
  [
    'the widths of the definition',
    390,
    16,
    { rowLabelWidth: 120, cellWidth: 300 },
    { nameWidth: 120, dayWidth: 300 },
  ],
  ['a line of its own for the name in large type', 390, 32, {}, { nameWidth: 390, dayWidth: 362 }],
  ['all days on a tablet', 1300, 16, {}, { nameWidth: 200, dayWidth: 210.4, width: 1300, rests: [0] }],
])('has %s', (_title, width, rem, definition, expected) => {
  expect(layOutWeek({ ...week, ...definition }, { width, rem })).toMatchObject(expected);
});

it('lets each day come to rest beside the name, until the end is in sight', () => {
  const { rests, width } = layOutWeek(week, { width: 390, rem: 16 });
  expect(rests).toEqual([0, 206, 412, 618, 824, 1030]);
  expect(width).toBe(390 + 1030);
});
