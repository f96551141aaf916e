/*
 * Turns the flat rows of the drive log into days, trips and entries with their sums, without
 * touching any service. Rows are grouped by the day's name first and by trip id within the day,
 * then each group is read into one trip. Nothing is sorted here: first and last mean the position
 * in the given rows, so these have to arrive in order of time. How a day is named and what counts
 * as driving is passed in by the caller.
 */
import { SYSCODE_DEFAULT_BAD_WEATHER } from '../../../../_model/worktype';
import type { Values } from '../../../../_services/form-engine/controls/control-node';
import { groupBy } from '../../../../_util/functions/group-by';
import { addAmounts, toAmount } from '../../../../_util/functions/to-amount';
import { toText } from '../../../../_util/functions/values';

/** What a driver may do by law, by the codes of the types of work. */
const CATEGORIES = new Map(
  Object.entries({
    DRIVINGTIME: ['TRAVEL', 'ERTRVL'],
    RESTBREAK: ['PAUSE', 'WAITNG', 'OVRN8', 'PSEHME', SYSCODE_DEFAULT_BAD_WEATHER],
    STEARINGPAUSE: ['CLIENT', 'ERSTOP'],
  }).flatMap(([category, codes]) => codes.map((code) => [code, category] as const)),
);

export interface LogEntry {
  readonly start: number | undefined;
  /**
   * The start plus the duration; undefined if either is missing.
   */
  readonly end: number | undefined;
  readonly worktypeId: number | undefined;
  readonly worktypeLabel: string;
  readonly place: string;
  readonly isConfirmed: boolean;
  readonly isPrivate: boolean;
  readonly isEndOfTrip: boolean;
}

export interface LogTrip {
  readonly carId: number | undefined;
  readonly carLabel: string;
  readonly entries: readonly LogEntry[];
  readonly start: number | undefined;
  /**
   * The time at which the last entry starts; its duration is not added. An entry from 17:00 to
   * 18:00 at the end gives 17:00.
   */
  readonly end: number | undefined;
  /**
   * The car's reading in the first row, or 0 if there is none; km is summed from the rows and not
   * taken from the two readings.
   */
  readonly startKm: number;
  readonly endKm: number;
  readonly km: number;
  readonly privateKm: number;
  readonly isConfirmed: boolean;
}

export interface LogDay {
  readonly day: string;
  readonly trips: readonly LogTrip[];
  readonly start: number | undefined;
  readonly end: number | undefined;
  /** In milliseconds. */
  readonly drivingTime: number;
  readonly isConfirmed: boolean;
}

/** The key of a category's text. */
export function categoryOf(syscode: string | undefined): string {
  // Unknown codes and a missing code both count as other work.
  return CATEGORIES.get(syscode ?? '') ?? 'OTHERWORKTIME';
}

/**
 * The entries by days and trips, each in the order of its first one. A trip over midnight stands on both days.
 * @param dayOf gives the day's name
 * @param isDriving tells by the id of the type of work
 */
export function groupDriveLog(
  entries: readonly Values[],
  dayOf: (timestamp: number | undefined) => string,
  isDriving: (worktypeId: number | undefined) => boolean,
): LogDay[] {
  const days = groupBy(entries, (entry) => dayOf(toAmount(entry['tstamp'])));
  return [...days].map(([day, ofDay]) => {
    // Entries without a trip id are gathered in one trip under 0.
    const groups = groupBy(ofDay, (entry) => toAmount(entry['businesstripid']) ?? 0);
    const trips = [...groups.values()].map(readTrip);
    // Taken from the whole day across its trips. A row's durdrive counts only if its work type is
    // driving.
    const drives = ofDay.filter((entry) => isDriving(toAmount(entry['worktypeid'])));
    return {
      day,
      trips,
      start: trips[0]?.start,
      end: trips.at(-1)?.end,
      drivingTime: sum(drives, 'durdrive'),
      isConfirmed: trips.every(({ isConfirmed }) => isConfirmed),
    };
  });
}

function readTrip(rows: readonly Values[]): LogTrip {
  // The empty row as a fallback keeps the reads below valid for an empty list; a trip then has no
  // start and 0 km.
  const [first = {}] = rows;
  const last = rows.at(-1) ?? {};
  const entries = rows.map(readEntry);
  return {
    entries,
    carId: toAmount(first['carid']),
    carLabel: toText(first['carlabel']),
    start: toAmount(first['tstamp']),
    end: toAmount(last['tstamp']),
    startKm: toAmount(first['submittedcarkmvalue']) ?? 0,
    endKm: toAmount(last['submittedcarkmvalue']) ?? 0,
    km: sum(rows, 'kmchange'),
    privateKm: sum(
      rows.filter((row) => row['isprivate']),
      'kmchange',
    ),
    isConfirmed: entries.every(({ isConfirmed }) => isConfirmed),
  };
}

function readEntry(row: Values): LogEntry {
  const start = toAmount(row['tstamp']);
  // A stop has no driving time of its own, not even 0.
  const duration = 'durdrive' in row ? row['durdrive'] : row['durstop'];
  // A start of 7:00 and a duration of 3,600,000 ms end at 8:00. A duration that is present but
  // empty counts as 0, so the entry ends where it starts.
  return {
    start,
    end: duration === undefined || start === undefined ? undefined : start + (toAmount(duration) ?? 0),
    worktypeId: toAmount(row['worktypeid']),
    worktypeLabel: toText(row['worktypelabel']),
    place: toText(row['place']),
    isConfirmed: Boolean(row['isconfirmedbyemployee']),
    isPrivate: Boolean(row['isprivate']),
    isEndOfTrip: Boolean(row['iseot']),
  };
}

/**
 * Values that are no number, such as the empty text that the form field stores for 0, go into the
 * sum as undefined: 10 and "" give 10.
 */
function sum(rows: readonly Values[], name: string): number {
  return addAmounts(...rows.map((row) => toAmount(row[name])));
}
