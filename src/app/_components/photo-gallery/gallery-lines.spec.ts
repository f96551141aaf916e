/*
 * Checks how photos are split into lines of at most three. A line is written as its start and its
 * end, which is exclusive, with "#" in front when a day begins.
 */
import { ExtFile } from '../../_model/ext-file';
import { galleryLines } from './gallery-lines';

/**
 * Months count from 0, so 2 is March; the hours are in local time.
 */
const at = (day: number, hour: number) => new Date(2026, 2, day, hour).getTime();
const [LATE, EARLY, EVE] = [at(2, 23), at(2, 0), at(1, 23)];

it.each<[string, (number | undefined)[], string[]]>([
  ['nothing', [], []],
  ['one day in one group, whatever the hour', [LATE, EARLY, EARLY, EARLY], ['#0-3', '3-4']],
  ['each day in a line of its own', [EARLY, EVE, at(1, 9), at(4, 9)], ['#0-1', '#1-3', '#3-4']],
  ['a photo without a time in none of them', [LATE, undefined, LATE], ['#0-1', '#1-2', '#2-3']],
])('shows %s', (_, times, expected) => {
  const photos = times.map((eventtstamp, index) => ExtFile.fromDto({ id: index + 1 }, { eventtstamp }));
  const lines = galleryLines(photos, 3);
  expect(lines.map(({ start, end, beginsDay }) => `${beginsDay ? '#' : ''}${start}-${end}`)).toEqual(
    expected,
  );
});
