/*
 * Checks the display pipes by creating them directly and comparing the texts they return. The time
 * zone is pinned before each test, since the expected clock times would otherwise depend on the
 * machine.
 */
import { DateTimePipe } from './date-time.pipe';
import { DurationPipe } from './duration.pipe';
import { FormatIso } from './format-iso.pipe';
import { LegacyDynamicElementsLabelPipe } from './legacy-dynamic-elements-label.pipe';
import { TimestampPipe } from './timestamp.pipe';

beforeEach(() => vi.stubEnv('TZ', 'Europe/Zurich'));
afterEach(() => vi.unstubAllEnvs());

// In March Zurich is one hour ahead of UTC, so 07:30Z becomes 08:30. The number is a valid moment,
// but only texts are parsed, hence the dashes.
it.each([
  ['2024-03-05T07:30:00+01:00', '07:30'],
  ['2024-03-05T07:30:00Z', '08:30'],
  ['next Tuesday', '--:--'],
  [null, '--:--'],
  [1_709_620_200_000, '--:--'],
])('datetime shows %s as %s', (value, expected) => {
  expect(new DateTimePipe().transform(value)).toBe(expected);
});

// 90,000,000 ms are 25 hours, and 25 % 24 leaves 01:00. A negative value loses its sign.
it.each([
  [2_700_000, false, '00:45'],
  [3_723_000, true, '01:02:03'],
  [90_000_000, false, '01:00'],
  [-2_700_000, false, '00:45'],
  [0, false, '00:00'],
  [undefined, false, ''],
])('duration shows %s (seconds: %s) as "%s"', (value, showSeconds, expected) => {
  expect(new DurationPipe().transform(value, showSeconds)).toBe(expected);
});

it('ts and formatIso show local time and nothing for an absent one', () => {
  // Months count from zero, so 2 is March. The 500 ms must vanish from the ISO text.
  const time = Date.UTC(2024, 2, 5, 6, 30, 15, 500);
  expect(new TimestampPipe().transform(time)).toBe('07:30');
  expect(new TimestampPipe().transform(time, 'dd.MM.yyyy HH:mm')).toBe('05.03.2024 07:30');
  expect(new TimestampPipe().transform(null)).toBe('');
  expect(new FormatIso().transform(time)).toBe('2024-03-05T07:30:15+01:00');
  expect(new FormatIso().transform('5')).toBeUndefined();
  vi.stubEnv('TZ', 'UTC');
  expect(new FormatIso().transform(time)).toBe('2024-03-05T06:30:15Z');
});

it('legacyDynElemLabel numbers the first counter only', () => {
  const pipe = new LegacyDynamicElementsLabelPipe();
  expect(pipe.transform('Box {counter} of {counter}', 3)).toBe('Box 3 of {counter}');
  expect(pipe.transform(undefined, 3)).toBeUndefined();
});
