import { format, isValid, parse, subDays } from 'date-fns';

const CLOCK = 'HH:mm';

/**
 * A time alone is one of this day. Where the clocks skip it on this day, it is one of the day before: it would become an
 * hour later otherwise.
 */
export function parseTimeOfDay(text: string, pattern = CLOCK, day = new Date()): Date {
  const time = parse(text, pattern, day);
  const before = parse(text, pattern, subDays(day, 1));
  return isValid(time) && format(time, CLOCK) > format(before, CLOCK) ? before : time;
}
