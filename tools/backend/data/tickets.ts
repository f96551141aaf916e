/*
 * Turns short plans into full tickets that belong to jobs. createTickets looks up the job of each
 * plan, fills in defaults and lays the plan's own extras over them. Due dates count from the
 * current day.
 */
import { employees } from './employees.ts';
import { JOB, type Job } from './jobs.ts';
import { reasons } from './kinds.ts';
import { find, reference, type Reference, type MadeRecord } from './reference.ts';
import { today } from './today.ts';

/** Defects, tasks and complaints that somebody found at a job. */

export const TICKET_STATUS = { open: 10, inProgress: 20, finished: 40 } as const;

/**
 * Of the members declared here and inherited, status is the one that may be written.
 */
export interface Ticket extends MadeRecord, Reference {
  readonly owner: Reference;
  readonly assignee?: Reference;
  status: number;
}

interface TicketPlan {
  readonly job: number;
  readonly title: string;
  readonly description: string;
  readonly kind: 'DEFECT' | 'TASK' | 'COMPLAINT' | 'NOTE';
  readonly dueInDays: number;
  /**
   * Spread last, so it can replace a default: the second ticket becomes inProgress instead of
   * open. The type is a bare object, so the compiler does not report a misspelt member.
   */
  readonly more?: object;
}

/**
 * The reason is looked up while the module loads, so an unknown id there already fails the import.
 */
const TICKETS: readonly TicketPlan[] = [
  {
    job: JOB.heating,
    title: 'Leitung undicht',
    description: 'Tropft an der Verschraubung hinter dem Verteiler.',
    kind: 'DEFECT',
    dueInDays: 3,
    more: { priority: 30, pin: { id: 1, label: 'Leitung undicht' }, reason: reference(reasons, 1) },
  },
  {
    job: JOB.heating,
    title: 'Beschriftung fehlt',
    description: 'Heizkreise beschriften.',
    kind: 'TASK',
    dueInDays: 10,
    more: { status: TICKET_STATUS.inProgress, pin: { id: 3, label: 'Beschriftung fehlt' } },
  },
  {
    job: JOB.cooling,
    title: 'Türdichtung gerissen',
    description: 'Kältelager, linke Tür.',
    kind: 'COMPLAINT',
    dueInDays: 1,
  },
  {
    job: JOB.colleague,
    title: 'Fühler vertauscht',
    description: 'Vorlauf und Rücklauf tauschen. Beat ist morgen nicht da.',
    kind: 'DEFECT',
    dueInDays: 0,
  },
];

export function createTickets(jobs: readonly Job[]): Ticket[] {
  return TICKETS.map(({ job, title, description, kind, dueInDays, more }, index) => {
    // Throws if the given jobs lack one that a plan names.
    const { id, accountingnumber } = find(jobs, job);
    // Ids and case numbers follow the order of the plans: the first is ticket 1 with M-101. With
    // dueInDays 3 it is due in three days and at the latest in seven, both at midnight when the
    // day begins.
    return {
      id: index + 1,
      label: title,
      title,
      description,
      extcode: kind,
      casenumber: 101 + index,
      casenumberwithprefix: `M-${101 + index}`,
      status: TICKET_STATUS.open,
      priority: 20,
      ownerobjref: 'kez/ServiceJob',
      owner: { id, label: accountingnumber },
      creator: reference(employees, 20),
      assigneeobjref: 'kez/Employee',
      assignee: reference(employees, 1),
      completiondate: today(0, 0, dueInDays),
      latestcompletiondate: today(0, 0, dueInDays + 4),
      entitycreatedtstamp: today(14, 0, -2),
      entitycreateduser: 'petra',
      external: false,
      alertcount: 0,
      ...more,
    };
  });
}
