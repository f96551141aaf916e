/*
 * Checks the date, hour and offset of parsed times in a zone whose clocks change.
 */
import { formatISO } from 'date-fns';
import { parseTimeOfDay } from './time-of-day';

beforeEach(() => vi.stubEnv('TZ', 'Europe/Zurich'));
afterEach(() => vi.unstubAllEnvs());

// The clocks go from 2 to 3 on Sunday 28 March 2027, and back on 31 October.
it.each([
  ['02:30', '2027-03-27', '2027-03-27T02:30:00+01:00'],
  ['02:30', '2027-03-28', '2027-03-27T02:30:00+01:00'],
  ['03:30', '2027-03-28', '2027-03-28T03:30:00+02:00'],
  ['02:30', '2027-03-29', '2027-03-29T02:30:00+02:00'],
  ['02:30', '2027-10-31', '2027-10-31T02:30:00+02:00'],
])('reads %s on %s as it was written', (text, day, expected) => {
  // The day is given as 10:00, after the change: 02:30 on 31 October must still get +02:00.
  expect(formatISO(parseTimeOfDay(text, undefined, new Date(`${day}T10:00`)))).toBe(expected);
});
