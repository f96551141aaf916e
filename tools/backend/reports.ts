/*
 * Works out the figures that forms show from the journal, drives, tours and car positions of the
 * company. Time accountings and working times both start from `stretches`, which turns journal
 * entries, mere points in time, into spans with an end. Nothing is stored, so a stretch that still
 * runs grows from call to call. Dates and times leave as Swiss German texts in the time zone of
 * the process.
 */
import type { Company } from './data/company.ts';
import { storedFile } from './data/ext-files.ts';
import type { JournalEntry } from './data/journal.ts';
import { DRIVING, workTypes } from './data/kinds.ts';
import { reference } from './data/reference.ts';
import { today } from './data/today.ts';
import { isOwn } from './data/tours.ts';
import type { JsonObject } from './endpoint.ts';
import { pdf } from './files.ts';
import { numberOf } from './values.ts';

/** Figures that forms fetch while they open, from what the users reported. */

const MINUTE = 60_000;

interface Stretch extends JournalEntry {
  readonly end: number;
}

/** What was done and for how long; the last entry lasts until now. */
function stretches({ journal }: Company): Stretch[] {
  // toSorted makes a new array, so the journal keeps its own order.
  const entries = journal.toSorted((a, b) => a.tstamp - b.tstamp);
  // The ends are set before filtering, because an entry without an activity still ends the one
  // before it. With work at 08:00 and such an entry at 10:00, the result is one stretch of two
  // hours. Of two entries at the same time, the earlier has no length and drops out.
  return entries
    .map((entry, index) => ({ ...entry, end: entries[index + 1]?.tstamp ?? Date.now() }))
    .filter(({ activity, end, tstamp }) => activity && end > tstamp);
}

function day(tstamp: number): string {
  return new Date(tstamp).toLocaleDateString('de-CH', { day: '2-digit', month: '2-digit', year: 'numeric' });
}

function clock(tstamp: number): string {
  return new Date(tstamp).toLocaleTimeString('de-CH', { hour: '2-digit', minute: '2-digit' });
}

function duration(milliseconds: number): string {
  // Rounding comes first, so 59.6 minutes become 60 and read "01:00", not "00:60". Hours run past
  // a day: 1500 minutes give "25:00".
  const minutes = Math.round(milliseconds / MINUTE);
  return [minutes / 60, minutes % 60].map((part) => String(Math.floor(part)).padStart(2, '0')).join(':');
}

export function timeAccountings(company: Company, jobId: number) {
  // A job number that could not be read is NaN, which equals nothing, so the list is empty.
  const bookings = stretches(company).filter(({ job }) => job === jobId);
  return {
    servicejobs: {
      current: {
        timeaccountings: bookings.map(({ tstamp, end, activity, actionkey }) => ({
          empstr: company.employees.find((employee) => isOwn({ employee }))?.label,
          daydate: day(tstamp),
          startfmt: clock(tstamp),
          endfmt: clock(end),
          durationfmt: duration(end - tstamp),
          actionkey: actionkey ?? `booked-${tstamp}`,
          worktype: activity,
        })),
      },
    },
  };
}

/** Without an end, all. */
function isIn({ fromts, tots }: JsonObject) {
  // Both bounds are included. Only the start is compared, so a stretch that begins in the period
  // and ends after it counts in full.
  return ({ tstamp }: { tstamp: number }) =>
    tstamp >= numberOf(fromts) && tstamp <= (numberOf(tots) || Infinity);
}

export function workingTimes(company: Company, period: JsonObject) {
  const all = stretches(company).filter(isIn(period));
  // A Set keeps the order of insertion and the stretches are sorted, so the days come out oldest
  // first.
  const days = [...new Set(all.map(({ tstamp }) => day(tstamp)))];
  return {
    wtdtimeacclist: days.flatMap((daydate, index) => {
      // A stretch past midnight belongs wholly to the day on which it began.
      const rows = all.filter(({ tstamp }) => day(tstamp) === daydate);
      // Breaks keep their row but do not count. With work from 08:00 to 12:00, "Pause" until 13:00
      // and work until 17:00, all three rows show "08:00", the sum of the day.
      const worked = rows.filter(({ activity }) => activity !== 'Pause');
      const sum = worked.reduce((total, { tstamp, end }) => total + end - tstamp, 0);
      return rows.map(({ tstamp, activity }) => ({
        id: index + 1,
        daydate,
        duration: duration(sum),
        worktype: activity,
        startfmt: clock(tstamp),
      }));
    }),
  };
}

/** Belongs to no job, so only the drive log leads to it. */
export const signedDriveLog = storedFile({
  id: 7099,
  name: 'Lenkprotokoll',
  extension: 'pdf',
  owner: 0,
  content: pdf('Lenkprotokoll', [['Unterzeichnet von Anna Keller']]),
});

/** The days before today are confirmed and signed. */
export function driveLog({ drives, cars }: Company, period: JsonObject) {
  return {
    drivelog: drives.filter(isIn(period)).map(({ car, ...entry }) => {
      const isSigned = entry.tstamp < today(0, 0);
      // The number of the car is taken out of the entry and replaced by a reference. An unsigned
      // entry has no key for the protocol at all.
      return {
        ...entry,
        car: reference(cars, car),
        worktype: reference(workTypes, entry.durdrive ? DRIVING : 1),
        isprivate: false,
        isconfirmedbyemployee: isSigned,
        ...(isSigned && { drivelogprotocolreportextfileid: signedDriveLog.record.id }),
      };
    }),
  };
}

export function targetTours({ tours }: Company) {
  return tours
    .filter((tour) => !isOwn(tour))
    .map(({ id, templatetournumber, shortname }) => ({ id, templatetournumber, shortname }));
}

/** Where the car was reported last; any other stands or drives somewhere near the company. */
export function carPosition({ carPositions }: Company, carId: number) {
  // The made-up values follow from the number, so a car without a report stays in one place: car
  // 12 drives at latitude 47.5842 + 2 / 500 = 47.5882.
  const isdriving = carId % 2 === 0;
  // A reported position is spread in last, so its fields win; without one the spread adds nothing.
  return {
    latitude: 47.5842 + (carId % 10) / 500,
    longitude: 7.5907 + (carId % 7) / 300,
    positiontstamp: Date.now() - MINUTE,
    speed: isdriving ? 48 : 0,
    height: 260,
    isdriving,
    isignitionon: isdriving,
    fixtype: 3,
    numsat: 9,
    ...carPositions.get(carId),
  };
}
