import { isValid, parseISO } from 'date-fns';

/** "2024-03" to "2024-03-05T08:00:00.000000+01:00"; a date in digits only counts as a number. */
const ISO_DATE = /^\d{4}-\d\d(-\d\d([T ]\d\d:\d\d(:\d\d(\.\d+)?)?(Z|[+-]\d\d(:?\d\d)?)?)?)?$/;
const LONGEST_DATE = 35;

/** Epoch milliseconds of a text that is an ISO 8601 date; cheap for the megabytes of a photo. */
export function isoDateToTimestamp(text: string): number | undefined {
  if (text.length > LONGEST_DATE || !ISO_DATE.test(text) || !isValid(parseISO(text))) return undefined;
  return Date.parse(text) || undefined;
}
