/*
 * Checks the functions behind the day preview with jobs and mappings built in memory. `planned`
 * makes a mapping and `plan` runs mappings through `plannedJobs`, so the tests of gaps and crews
 * depend on that step as well. Their expected results are written as short strings, with days
 * given as numbers in March 2026.
 */
import { format } from 'date-fns';
import type { EmpJobMapping } from '../../_model/emp-job-mapping';
import { Servicejob } from '../../_model/servicejob';
import { crewParts, hasRequiredForms, plannedJobs, previewDays } from './preview-days';

/**
 * Job 3 is permanent and there is no job 4, so mappings for either must drop out.
 */
const jobs = [1, 2, 3].map((id) => Servicejob.fromDto({ id, label: '', ispermanentjob: id === 3 }));
/** March 2026: the 2nd is a Monday, and clocks change on Sunday the 29th. */
const march = (day: number, hour = 12) => new Date(2026, 2, day, hour).getTime();
const planned = (plannedfromts?: number, more: Partial<EmpJobMapping> = {}): EmpJobMapping => ({
  jobid: { kezId: 1, objRef: 'kez/ServiceJob' },
  empids: [],
  borrowedEmps: [],
  lentEmps: [],
  plannedfromts,
  ...more,
});
const plan = (mappings: EmpJobMapping[], earliest = 0) =>
  plannedJobs(mappings, ({ kezId }) => jobs.find(({ id }) => id.kezId === kezId), earliest);

it('orders what is planned for known jobs by its start and then by the order that the planning gives', () => {
  const jobid = (kezId: number) => ({ jobid: { kezId, objRef: 'kez/ServiceJob' } });
  // Given out of order. With equal starts the sort values decide, and '10' comes before '2'.
  const mappings = [
    planned(march(5), { sortvalue: '2', comment: 'third' }),
    planned(march(5), { sortvalue: '10', comment: 'second', ...jobid(2) }),
    planned(march(4, 0), { comment: 'first' }),
    planned(march(3, 23), { comment: 'past' }),
    planned(undefined, { comment: 'without start' }),
    planned(march(5), { comment: 'permanent', ...jobid(3) }),
    planned(march(5), { comment: 'unknown', ...jobid(4) }),
  ];
  // The limit is inclusive: midnight on the 4th stays, 23:00 on the 3rd goes.
  const found = plan(mappings, march(4, 0));
  expect(found.map(({ mapping }) => mapping.comment)).toEqual(['first', 'second', 'third']);
});

it.each([
  { name: 'nothing', today: 4, days: [], expected: [] },
  { name: 'a week ahead', today: 4, days: [10], expected: ['free 4-9', '10'] },
  { name: 'Monday, on a Saturday', today: 7, days: [9], expected: ['9'] },
  { name: 'Friday and Tuesday', today: 6, days: [6, 10], expected: ['6', 'free 9', '10'] },
  { name: 'a Sunday', today: 5, days: [5, 8, 9], expected: ['5', 'free 6', '8', '9'] },
  { name: 'a day twice', today: 4, days: [4, 4, 5], expected: ['4 4', '5'] },
  { name: 'the past', today: 5, days: [3, 6], expected: ['3', 'free 4-5', '6'] },
  { name: 'a change of clocks', today: 27, days: [27, 30, 31], expected: ['27', '30', '31'] },
])('fills the gaps of a plan with $name', ({ today, days, expected }) => {
  // Starts alternate between 23:00 and 00:00, so both ends of a day must be counted to that day.
  const mappings = days.map((day, index) => planned(march(day, index % 2 ? 0 : 23)));
  // A day with work lists the day of each start, "4 4" for two; a gap shows its ends. With today
  // the 4th and work on the 10th that is "free 4-9", the weekend of the 7th and 8th being skipped
  // inside.
  const shown = previewDays(plan(mappings), march(today)).map(({ first, last, planned: work }) =>
    work.length
      ? work.map(({ start }) => format(start, 'd')).join(' ')
      : `free ${[first, ...(last ? [last] : [])].map((day) => format(day, 'd')).join('-')}`,
  );
  expect(shown).toEqual(expected);
});

it.each([
  { isSplit: false, expected: 'MEMBER:2,1,4,?' },
  { isSplit: true, expected: 'MEMBER:2,4,? BORROWED:1,2 LENT:?' },
])('names everybody once, leaders first (apart: $isSplit)', ({ isSplit, expected }) => {
  // Employee 2 leads the first job and so comes before 1. As a member there and borrowed in the
  // second, 2 appears in both parts when they are split.
  const work = plan([
    planned(march(5, 7), { empids: [1, 2], leader: 2, borrowedEmps: [1] }),
    planned(march(5, 8), { empids: [2, 4, 98, 99, 97], borrowedEmps: [2], lentEmps: [97] }),
  ]);
  // Ids over 90 become the same '?', so 98 and 99 leave one entry; 97 is lent and gets its own
  // when split.
  const parts = crewParts(work, (id) => (id > 90 ? '?' : String(id)), isSplit);
  expect(parts.map(([part, crew]) => `${part}:${crew.join()}`).join(' ')).toBe(expected);
});

/** Forms 1 and 2 are finished, 3 is not, the device does not have others. */
it.each([
  { all: '', oneOf: '', expected: undefined },
  { all: '1,2', oneOf: '', expected: true },
  { all: '1,3', oneOf: '', expected: false },
  { all: '1,9', oneOf: '', expected: true },
  { all: '', oneOf: '3,2', expected: true },
  { all: '1', oneOf: '3', expected: false },
  { all: '3', oneOf: '1', expected: false },
  { all: '', oneOf: '9', expected: false },
])('needs all of "$all" and one of "$oneOf": $expected', async ({ all, oneOf, expected }) => {
  const job = Servicejob.fromDto({ id: 1, label: '' }, undefined, {
    requireddynformids: all,
    requiredatleastonedynformids: oneOf,
  });
  const isFinished = async (id: number) => (id === 9 ? undefined : id < 3);
  // Form 9 yields undefined: "1,9" passes, since only false counts against forms that are all
  // needed, but "one of 9" fails, since that needs a true.
  expect(await hasRequiredForms(job, isFinished)).toBe(expected);
});
