/*
 * Turns reports on working time into journal entries. Each handler ends by noting the activity
 * that holds from then on, and those that begin or end work on a job change its status first.
 */
import { textOf } from '../values.ts';
import type { Actions, Report } from './report.ts';

const WORK = 'Arbeit';
const WORK_ON_JOB = 'Arbeit beim Kunden';

/** Back at the job that the report names, or at work without one. */
function resume(report: Report): void {
  report.note(report.job ? WORK_ON_JOB : WORK, report.job);
}

function begin(report: Report): void {
  const { nextJob } = report;
  report.startJob(nextJob);
  report.note(nextJob ? WORK_ON_JOB : WORK, nextJob);
}

export const workingTimeActions: Actions = {
  startofwork: begin,
  endofwork: (report) => {
    report.leaveJob();
    report.note(undefined);
  },
  startofpause: (report) => report.note('Pause'),
  endofpause: resume,
  startofwait: (report) => report.note('Warten', report.job),
  endofwait: resume,
  changeworktype: (report) => report.note(textOf(report.body.wtlabel), report.job),

  startofservicejob: begin,
  endofservicejob: (report) => {
    report.leaveJob();
    report.note(WORK);
  },
  changeofservicejob: (report) => {
    // The order matters when both are the same job: left first and then started, it ends up in
    // progress.
    report.leaveJob();
    begin(report);
  },
};
