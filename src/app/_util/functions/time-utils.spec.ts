/*
 * Checks the calendar rules, rounding and formatting, above all around the change of the clocks.
 * The tests start in Zurich time, since most dates are written without an offset; those that
 * depend on the present also freeze the clock. Zone and clock are both restored after each test.
 */
import { SilentLogger } from '../../../testing/silent-logger';
import { TimeUtils } from './time-utils';

/**
 * Reads the text in the zone that is stubbed at the moment of the call. The tables therefore hold
 * texts, not timestamps: they are built before `beforeEach` has set the zone.
 */
const at = (text: string) => new Date(text).getTime();
const inZone = (zone: string) => vi.stubEnv('TZ', zone);

beforeEach(() => inZone('Europe/Zurich'));
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllEnvs();
});

it('knows today, tomorrow and this week on the night the clocks change', () => {
  // The night to Sunday 31 March 2024 is an hour shorter.
  vi.useFakeTimers({ now: at('2024-03-30T23:30:00') });

  expect(TimeUtils.isToday(at('2024-03-30T00:00:00'))).toBe(true);
  // Adding 24 hours to Saturday 23:30 would skip the short Sunday and land on Monday at 00:30.
  expect(TimeUtils.isTomorrow(at('2024-03-31T23:59:00'))).toBe(true);
  expect(TimeUtils.isTomorrow(at('2024-04-01T00:00:00'))).toBe(false);
  expect(TimeUtils.isThisWeek(at('2024-03-31T23:59:00'))).toBe(true);
  expect(TimeUtils.isThisWeek(at('2024-04-01T00:00:00'))).toBe(false);
});

it.each([
  ['2024-03-05T10:00:00', { past: true, pastDay: false, future: false, futureDay: true }],
  ['2024-03-05T00:00:00', { past: true, pastDay: false, future: false, futureDay: false }],
  ['2024-03-04T23:59:00', { past: true, pastDay: true, future: false, futureDay: false }],
  ['2024-03-05T13:00:00', { past: false, pastDay: false, future: true, futureDay: true }],
])('compares %s with noon of 5 March', (text, expected) => {
  vi.useFakeTimers({ now: at('2024-03-05T12:00:00') });
  // With `day` the bound is midnight instead of noon: 10:00 is past by the clock and yet future by
  // the day, and midnight itself is neither.
  expect({
    past: TimeUtils.isInThePast(at(text)),
    pastDay: TimeUtils.isInThePast(at(text), true),
    future: TimeUtils.isInTheFuture(at(text)),
    futureDay: TimeUtils.isInTheFuture(at(text), true),
  }).toEqual(expected);
});

it.each([
  ['2024-03-07T14:00:00', '2024-03-08T14:00:00'],
  ['2024-03-29T14:00:00', '2024-04-01T14:00:00'],
  ['2024-03-29T02:30:00', '2024-04-01T02:30:00'],
  ['2024-03-09T09:00:00', '2024-03-11T09:00:00'],
  ['2024-03-10T09:00:00', '2024-03-11T09:00:00'],
])('finds the work day after %s', (text, expected) => {
  // 02:30 does not exist on Sunday 31 March. Going on from that day would carry a shifted hour
  // into Monday.
  expect(TimeUtils.getNextWorkDay(at(text))).toBe(at(expected));
});

it.each([
  ['2024-03-10T12:00:00', '2024-03-04T00:00:00', '2024-03-10T23:59:59'],
  ['2024-03-11T00:00:00', '2024-03-11T00:00:00', '2024-03-17T23:59:59'],
  ['2024-03-31T12:00:00', '2024-03-25T00:00:00', '2024-03-31T23:59:59'],
])('bounds the week of %s', (text, first, last) => {
  expect(TimeUtils.getFirstDayOfWeek(new Date(text))).toEqual(new Date(first));
  expect(TimeUtils.getLastDayOfWeek(new Date(text))).toEqual(new Date(last));
});

it.each([
  ['2024-03-04T23:00:00', '2024-03-05T01:00:00', 2],
  ['2024-03-05T01:00:00', '2024-03-04T23:00:00', 2],
  ['2024-03-05T01:00:00', '2024-03-05T23:00:00', 1],
  ['2024-03-31T00:00:00', '2024-04-01T00:00:00', 2],
  ['2024-10-27T00:00:00', '2024-10-27T23:59:00', 1],
])('counts the days from %s to %s', (from, to, days) => {
  // 27 October has 25 hours, so its 00:00 and 23:59 lie more than 24 hours apart and still count
  // as one day.
  expect(TimeUtils.getDayBetweenTimestamps(at(from), at(to))).toBe(days);
});

it('names today and tomorrow beside the date', () => {
  vi.useFakeTimers({ now: at('2024-03-05T12:00:00') });
  const datePipe = { transform: (_: number, pattern: string) => `<${pattern}>` };
  const translate = { instant: (key: string) => key };
  const title = (text: string) => TimeUtils.getDateStringOfTs(at(text), datePipe, translate);

  expect(title('2024-03-05T01:00:00')).toBe('<EEEEEE dd.MM.> (PAGE.DAY-PREVIEW.TODAY)');
  expect(title('2024-03-06T01:00:00')).toBe('<EEEEEE dd.MM.> (PAGE.DAY-PREVIEW.TOMORROW)');
  expect(title('2024-03-07T01:00:00')).toBe('<EEEEEE dd.MM.>');
});

it.each([
  [52, [0, 15, 30, 45], { minutes: 45, increaseHour: false }],
  [53, [0, 15, 30, 45], { minutes: 0, increaseHour: true }],
  [45, [0, 30], { minutes: 30, increaseHour: false }],
  [52, [], { minutes: 52, increaseHour: false }],
  [10, [NaN], { minutes: 10, increaseHour: false }],
  [52, undefined, { minutes: 52, increaseHour: false }],
])('rounds %i to one of %j', (minutes, allowed, expected) => {
  // 52 is 7 away from 45 and 8 from 60, while for 53 it is the other way round. 45 lies 15 from
  // both 30 and 60, and the allowed value wins.
  expect(TimeUtils.roundToGivenMinutes(minutes, allowed, new SilentLogger())).toEqual(expected);
});

it.each([
  ['Europe/Zurich', '2024-03-05T06:30:00.789Z', '2024-03-05T07:30:00+01:00'],
  ['Europe/Zurich', '2024-07-05T06:30:00Z', '2024-07-05T08:30:00+02:00'],
  ['UTC', '2024-03-05T06:30:00Z', '2024-03-05T06:30:00+00:00'],
  ['America/St_Johns', '2024-01-05T12:00:00Z', '2024-01-05T08:30:00-03:30'],
])('writes a time in %s with its offset', (zone, text, expected) => {
  inZone(zone);
  expect(TimeUtils.toISOStringWithTimezone(new Date(text))).toBe(expected);
});

it.each([
  [1.5, '01:30'],
  [1.9999, '02:00'],
  [-0.5, '-00:30'],
  [-1.75, '-01:45'],
  [-0.999, '-01:00'],
  [-0.001, '00:00'],
  [100, '100:00'],
])('writes %d hours as %s', (hours, expected) => {
  // Rounding to whole minutes comes before the split: 1.9999 hours are 119.994 minutes, thus 120
  // and "02:00", not "01:60". -0.001 rounds to 0 minutes and loses its sign.
  expect(TimeUtils.numberToTimespan(hours)).toBe(expected);
});
