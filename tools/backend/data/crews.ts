/*
 * Unfolds a short plan into one assignment per slot and person, with times counted from the
 * current day.
 */
import { LOGIN_EMPLOYEE_ID } from './employees.ts';
import { JOB } from './jobs.ts';
import { today } from './today.ts';

interface Planned {
  readonly job: number;
  readonly hour: number;
  readonly daysLater?: number;
  /** Who comes along with the login user. */
  readonly with?: readonly number[];
  readonly comment?: string;
}

const PLAN: readonly Planned[] = [
  { job: JOB.heating, hour: 7, with: [8], comment: 'Leiter mitnehmen' },
  { job: JOB.ventilation, hour: 10 },
  { job: JOB.cooling, hour: 13 },
  { job: JOB.bathrooms, hour: 15 },
  { job: JOB.bathrooms, hour: 7, daysLater: 1, with: [3, 8], comment: 'Treffpunkt Tor 2' },
  { job: JOB.heating, hour: 7, daysLater: 2 },
];

/**
 * Names just the two keys that link a job to a person; the records made below carry more fields
 * than this.
 */
export interface Assignment {
  readonly jobid: number;
  readonly empid: number;
}

/** Who is planned for which job and when; the login user leads. */
export function createCrews(): Assignment[] {
  const leader = LOGIN_EMPLOYEE_ID;
  // The fifth slot yields three records, for employees 1, 3 and 8, which share leader 1 and
  // sortvalue '4'. startatflag is 'W' for the first slot only, including its companion.
  return PLAN.flatMap((planned, index) =>
    [leader, ...(planned.with ?? [])].map((empid) => ({
      jobid: planned.job,
      empid,
      leader,
      plannedfromts: today(planned.hour, 0, planned.daysLater),
      sortvalue: String(index),
      startatflag: index ? 'J' : 'W',
      worktypeid: 2,
      comment: planned.comment ?? '',
      carid: 201,
      isborrowed: false,
      islent: false,
    })),
  );
}
