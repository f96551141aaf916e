/*
 * Makes sample figures on booked times, working days, drives and car positions. The functions
 * compute their dates and times at the call, so the figures stay close to the current day. Cars
 * and work types are looked up by id, and an id that is not in the data throws.
 */
import { cars } from './cars.ts';
import { workTypes } from './kinds.ts';
import { reference } from './reference.ts';
import { today } from './today.ts';

/** Figures that forms fetch while they open. */

const HOUR = 3_600_000;

export function timeAccountings() {
  const booking = { daydate: new Date(today(0)).toLocaleDateString('de-CH'), empstr: 'Anna Keller' };
  return {
    servicejobs: {
      current: {
        timeaccountings: [
          {
            ...booking,
            startfmt: '07:00',
            endfmt: '09:30',
            durationfmt: '02:30',
            actionkey: 'a1',
            worktype: 'Arbeit beim Kunden',
          },
          {
            ...booking,
            startfmt: '09:45',
            endfmt: '12:00',
            durationfmt: '02:15',
            actionkey: 'a2',
            worktype: 'Arbeit beim Kunden',
          },
        ],
      },
    },
  };
}

export function workingTimes() {
  // The number of days also serves as the id, so a day may occur just once in the list. It is
  // negated because today counts forwards: day(2, '08:15') is the day before yesterday.
  const day = (daysAgo: number, duration: string) => {
    const daydate = new Date(today(0, 0, -daysAgo)).toLocaleDateString('de-CH');
    return { id: daysAgo, daydate, duration, worktype: 'Arbeit', startfmt: '07:00' };
  };
  return { wtdtimeacclist: [day(2, '08:15'), day(1, '07:45')] };
}

export function driveLog() {
  const entry = {
    businesstripid: 1,
    car: reference(cars, 201),
    isprivate: false,
    isconfirmedbyemployee: false,
  };
  const work = reference(workTypes, 1);
  // The figures are tied together by hand: 48222 - 48210 gives the kmchange of 12, and HOUR / 2 is
  // half an hour in milliseconds. The first entry has no drive before it and so leaves out both
  // members.
  return {
    drivelog: [
      { ...entry, tstamp: today(7), worktype: work, place: 4, submittedcarkmvalue: 48210, iseot: false },
      {
        ...entry,
        tstamp: today(7, 30),
        worktype: work,
        place: 'Erlenmattstrasse 90',
        submittedcarkmvalue: 48222,
        kmchange: 12,
        durdrive: HOUR / 2,
        iseot: false,
      },
      {
        ...entry,
        tstamp: today(12),
        worktype: work,
        place: 4,
        submittedcarkmvalue: 48234,
        kmchange: 12,
        durdrive: HOUR / 2,
        iseot: true,
      },
    ],
  };
}

/**
 * Ids, numbers and names repeat tours 311 and 312 of tours.ts and must change together with them.
 */
export const targetTours = [
  { id: 311, templatetournumber: 'V-4', shortname: 'Liestal' },
  { id: 312, templatetournumber: 'V-5', shortname: 'Rheinfelden' },
];

/** Every car stands or drives somewhere near the company. */
export function carPosition(carId: number) {
  const isdriving = carId % 2 === 0;
  // The remainders spread the cars by id, so a car keeps its place between calls: car 211 lies
  // 1/500 of a degree north and 1/300 east of the base point.
  return {
    latitude: 47.5842 + (carId % 10) / 500,
    longitude: 7.5907 + (carId % 7) / 300,
    positiontstamp: Date.now() - 60_000,
    speed: isdriving ? 48 : 0,
    height: 260,
    isdriving,
    isignitionon: isdriving,
    fixtype: 3,
    numsat: 9,
  };
}
