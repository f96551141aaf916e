import { endOfDay, endOfISOWeek, endOfMonth, startOfDay, startOfISOWeek, startOfMonth } from 'date-fns';

/** Epoch milliseconds; those of a period that the form gives are passed on as the texts that they are. */
export interface Period {
  fromts: number | string | undefined;
  tots: number | string | undefined;
}

const NAMED_PERIODS: Readonly<Record<string, [start: (now: Date) => Date, end: (now: Date) => Date]>> = {
  curmonth: [startOfMonth, endOfMonth],
  curweek: [startOfISOWeek, endOfISOWeek],
  today: [startOfDay, endOfDay],
};

/** "curmonth", "curweek", "today" or two times joined by "-". */
export function readPeriod(text: string): Period {
  const named = Object.hasOwn(NAMED_PERIODS, text) ? NAMED_PERIODS[text] : undefined;
  if (!named) {
    const [fromts, tots] = text.split('-');
    return { fromts, tots };
  }
  const now = new Date();
  const [start, end] = named;
  // The server compares whole seconds.
  return { fromts: start(now).getTime(), tots: end(now).setMilliseconds(0) };
}
