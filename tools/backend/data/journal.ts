import { JOB } from './jobs.ts';
import { today } from './today.ts';

/** What the login user reported of the working days: each entry lasts until the next one. */
export interface JournalEntry {
  readonly tstamp: number;
  /** Nothing: off duty. */
  readonly activity?: string;
  readonly job?: number;
  readonly actionkey?: unknown;
}

export function createJournal(): JournalEntry[] {
  const onJob = { activity: 'Arbeit beim Kunden', job: JOB.heating };
  return [
    { tstamp: today(7, 0, -1), ...onJob },
    { tstamp: today(9, 30, -1), activity: 'Pause' },
    { tstamp: today(9, 45, -1), ...onJob },
    { tstamp: today(12, 0, -1), activity: 'Pause' },
    { tstamp: today(12, 45, -1), activity: 'Arbeit' },
    { tstamp: today(16, 30, -1) },
  ];
}

/** The places to which the login user drove. */
export interface Drive {
  readonly tstamp: number;
  readonly businesstripid: number;
  readonly car: number;
  /** A kind of place (3 home, 4 company), or the name of any other place. */
  readonly place: number | string;
  readonly submittedcarkmvalue?: number;
  readonly kmchange?: number;
  readonly durdrive?: number;
  readonly iseot: boolean;
}

export const COMPANY_PLACE = 4;

export function createDrives(): Drive[] {
  const trip = { businesstripid: 1, car: 201 };
  const leg = { ...trip, kmchange: 12, durdrive: 1_800_000 };
  return [
    { ...trip, tstamp: today(6, 30, -1), place: COMPANY_PLACE, submittedcarkmvalue: 48186, iseot: false },
    {
      ...leg,
      tstamp: today(7, 0, -1),
      place: 'Erlenmattstrasse 90',
      submittedcarkmvalue: 48198,
      iseot: false,
    },
    { ...leg, tstamp: today(12, 45, -1), place: COMPANY_PLACE, submittedcarkmvalue: 48210, iseot: true },
  ];
}
