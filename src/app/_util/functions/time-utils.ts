import {
  addDays,
  differenceInCalendarDays,
  endOfISOWeek,
  format,
  isSameDay,
  isSameISOWeek,
  isToday,
  isTomorrow,
  isWeekend,
  startOfISOWeek,
  startOfToday,
} from 'date-fns';
import type { LoggingService } from '../../_services/logging/logging.service';
import { toText } from './values';

interface DateFormatter {
  transform(value: number, pattern: string): string | null;
}

interface Translator {
  instant(key: string): unknown;
}

/**
 * Times are epoch milliseconds. Days and weeks are those of the device's time zone, also across a change to or
 * from daylight-saving time; weeks begin on Monday.
 */
export class TimeUtils {
  static isToday(ts: number): boolean {
    return isToday(ts);
  }

  static isTomorrow(ts: number): boolean {
    return isTomorrow(ts);
  }

  static isThisWeek(ts: number): boolean {
    return isSameISOWeek(ts, Date.now());
  }

  static isSameDay(a: number, b: number): boolean {
    return isSameDay(a, b);
  }

  static isWeekend(ts: number): boolean {
    return isWeekend(ts);
  }

  /** With `day`, today is not past. */
  static isInThePast(ts: number, day = false): boolean {
    return ts < (day ? startOfToday().getTime() : Date.now());
  }

  /** With `day`, all of today after midnight is future. */
  static isInTheFuture(ts: number, day = false): boolean {
    return ts > (day ? startOfToday().getTime() : Date.now());
  }

  /** The next day from Monday to Friday, at the same time of day. */
  static getNextWorkDay(ts: number): number {
    // Always counted from the given day: one in between may lack this time of day.
    let days = 1;
    while (isWeekend(addDays(ts, days))) days++;
    return addDays(ts, days).getTime();
  }

  /** "Tu 05.03. (today)" */
  static getDateStringOfTs(ts: number, datePipe: DateFormatter, translate: Translator): string {
    const date = datePipe.transform(ts, 'EEEEEE dd.MM.') ?? '';
    const relation = isToday(ts) ? 'TODAY' : isTomorrow(ts) ? 'TOMORROW' : undefined;
    return relation ? `${date} (${toText(translate.instant(`PAGE.DAY-PREVIEW.${relation}`))})` : date;
  }

  /** Moves minutes to the nearest allowed value, which may be the next full hour. */
  static roundToGivenMinutes(
    minutes: number,
    allowed: readonly number[] | null | undefined,
    logger: Pick<LoggingService, 'error'>,
  ): { minutes: number; increaseHour: boolean } {
    const values = allowed?.filter(Number.isFinite);
    if (!values?.length) return { minutes, increaseHour: false };
    let closest: number | undefined;
    let leastDistance = Infinity;
    // The full hour comes last, so that an allowed value wins a tie.
    for (const candidate of [...values, 60]) {
      const distance = Math.abs(candidate - minutes);
      if (distance < leastDistance) [closest, leastDistance] = [candidate, distance];
    }
    if (closest === undefined) {
      logger.error(
        'TimeUtils',
        '- could not find closest possible value due to error',
        `${minutes} is not a number of minutes`,
      );
      return { minutes, increaseHour: false };
    }
    return closest === 60 ? { minutes: 0, increaseHour: true } : { minutes: closest, increaseHour: false };
  }

  static getFirstDayOfWeek(date: Date): Date {
    return startOfISOWeek(date);
  }

  /** Sunday 23:59:59.000: the server compares whole seconds. */
  static getLastDayOfWeek(date: Date): Date {
    const end = endOfISOWeek(date);
    end.setMilliseconds(0);
    return end;
  }

  /** "2024-03-05T07:30:00+01:00" */
  static toISOStringWithTimezone(date: Date): string {
    return format(date, "y-MM-dd'T'HH:mm:ssxxx");
  }

  /** Counts both ends: the same day gives 1. */
  static getDayBetweenTimestamps(a: number, b: number): number {
    return Math.abs(differenceInCalendarDays(a, b)) + 1;
  }

  /** Hours of a text such as "-1:30" or "1,5"; not a number for what is neither. */
  static timespanToNumber(text: string | undefined): number {
    if (!text) return 0;
    if (!text.includes(':')) return Number(text.replace(',', '.'));
    const [hours, minutes] = text.replace('-', '').split(':');
    const span = Number(hours) + Number(minutes) / 60;
    return text.startsWith('-') ? -span : span;
  }

  /** Hours as "01:30"; the sign stands in front of the whole span. */
  static numberToTimespan(hours: number): string {
    const total = Math.round(Math.abs(hours) * 60);
    const sign = hours < 0 && total !== 0 ? '-' : '';
    return `${sign}${twoDigits(Math.floor(total / 60))}:${twoDigits(total % 60)}`;
  }
}

export function twoDigits(value: number): string {
  return String(value).padStart(2, '0');
}
