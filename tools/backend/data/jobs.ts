/*
 * Defines what a job record looks like and creates the jobs of the service crew from a table of
 * short plans. createServiceJobs looks up the branch of a plan and hands both to createJob, which
 * puts together defaults, employee, customer data and finally the plan's own extras. The later of
 * these layers wins, so their order is part of the result. JOB and STATUS give the ids and states
 * names for use in other modules as well. Each call returns new job objects, whose status,
 * employee, tour and payment fields are left writable.
 */
import type { Branch } from './branches.ts';
import { employees, LOGIN_EMPLOYEE_ID } from './employees.ts';
import { find, reference, referenceTo, type Reference, type SentRecord } from './reference.ts';
import { today } from './today.ts';

/** The jobs of the service crew. Deliveries are jobs too: those come with their tours. */

export const JOB = {
  heating: 5001,
  ventilation: 5002,
  cooling: 5003,
  standby: 5004,
  bathrooms: 5005,
  pump: 5006,
  boiler: 5007,
  pool: 5090,
  poolFilter: 5091,
  colleague: 5095,
} as const;

/**
 * The literal types end here: Job.status is a plain number, so the compiler also accepts a value
 * that is not in this list.
 */
export const STATUS = {
  created: 10,
  assigned: 15,
  accepted: 20,
  inProgress: 30,
  suspended: 31,
  finished: 40,
} as const;

export const TAG_TEMPLATE: Reference = { id: 1, label: 'Abnahme Heizung' };

/**
 * Fields marked readonly are settled when the job is created; the others may be assigned later.
 * The mark is checked at compile time only and does not freeze the object.
 */
export interface Job extends SentRecord, Reference {
  /**
   * Made from the id, 5001 giving 'A-5001', and also the first part of the label.
   */
  readonly accountingnumber: string;
  /** The number that a device gave to a job which it created. */
  readonly appaccountingnumber?: string;
  readonly name: string;
  readonly branch: Reference;
  readonly ispermanentjob?: boolean;
  readonly isreturntransporttype?: boolean;
  readonly tagtemplatevalid?: Reference;
  readonly topayamt?: number;
  /**
   * createJob starts it at assigned, unless the plan's extras name another state.
   */
  status: number;
  /** Nobody's job waits in the pool, where only a search finds it. */
  employee?: Reference;
  /**
   * createJob sets none of the three tour fields; they are absent until extras or later code
   * supply them.
   */
  tour?: Reference;
  tourstop?: Reference;
  tourordernumber?: number;
  /**
   * Starts as a copy of the branch's coordinates. Assigning new numbers here moves only this job,
   * not the branch or its other jobs.
   */
  validlatitude?: number;
  validlongitude?: number;
  geodataisaddresspreciseormanual?: boolean;
  geodataismanual?: boolean;
  /**
   * This field and the payment fields below are absent on a new job, so a reader has to expect
   * undefined.
   */
  notdelivered?: boolean;
  paidamtcash?: number;
  paidamtcard?: number;
  paymentref?: string;
  paymentmerchantreceiptstring?: string;
  paymentcustomerreceiptstring?: string;
  cardtype?: string;
}

/**
 * The short form of a job: only what differs from job to job, with createJob filling in the rest.
 */
export interface JobPlan {
  readonly id: number;
  readonly name: string;
  readonly description: string;
  readonly branch: number;
  /**
   * Hour of the current day, handed to today() for the planned time.
   */
  readonly hour: number;
  /** The login user, unless given; 0 for a job that nobody has. */
  readonly employee?: number;
  /**
   * Spread last in createJob, so it can replace a default such as status or priority.
   */
  readonly more?: Partial<Job>;
}

/**
 * Shared reference objects: jobs of the same type hold the same object, not a copy.
 */
const TYPE = {
  assembly: { id: 1, label: 'Montage' },
  maintenance: { id: 2, label: 'Wartung' },
  fault: { id: 3, label: 'Störung' },
} as const;

/**
 * The branch numbers must exist in the list given to createServiceJobs. Jobs for the pool need two
 * things together: employee 0, and the status created in place of the default assigned.
 */
const SERVICE_JOBS: readonly JobPlan[] = [
  {
    id: JOB.heating,
    name: 'Heizverteiler montieren',
    description: 'Verteiler im Technikraum UG montieren und an die Steigleitung anschliessen.',
    branch: 1019,
    hour: 7,
    more: {
      tagtemplatevalid: TAG_TEMPLATE,
      servicejobtype: TYPE.assembly,
      requireddynformids: '17',
      projectnumber: 'P-2210',
      projsupervisor: reference(employees, 20),
    },
  },
  {
    id: JOB.ventilation,
    name: 'Lüftung warten',
    description: 'Jährliche Wartung: Filter tauschen, Keilriemen prüfen.',
    branch: 1005,
    hour: 10,
    more: {
      equipment: { id: 10051, label: 'Lüftungsanlage PFLE1005' },
      servicejobtype: TYPE.maintenance,
    },
  },
  {
    id: JOB.cooling,
    name: 'Störung Kühlraum',
    description: 'Kühlraum hält die Temperatur nicht. Schlüssel bei der Rezeption.',
    branch: 1003,
    hour: 13,
    more: { priority: 1, servicejobtype: TYPE.fault, keywordlist: 'Kälte,Dringend' },
  },
  {
    id: JOB.bathrooms,
    name: 'Bäder sanieren, Etappe 2',
    description: 'Vorwandelemente setzen, Leitungen nach Plan. Bewohner sind informiert.',
    branch: 1011,
    hour: 15,
    more: {
      status: STATUS.accepted,
      servicejobtype: TYPE.assembly,
      projectnumber: 'P-2198',
      projsupervisor: reference(employees, 21),
    },
  },
  {
    id: JOB.standby,
    name: 'Pikettdienst',
    description: 'Sammelauftrag für Einsätze ausserhalb der Arbeitszeit.',
    branch: 1001,
    hour: 18,
    more: { ispermanentjob: true },
  },
  {
    id: JOB.pump,
    name: 'Umwälzpumpe ersetzen',
    description: 'Pumpe war laut. Ersatz gleicher Baugrösse.',
    branch: 1007,
    hour: 6,
    more: { status: STATUS.finished, servicejobtype: TYPE.fault },
  },
  {
    id: JOB.boiler,
    name: 'Boiler entkalken',
    description: 'Alle zwei Jahre.',
    branch: 1017,
    hour: 6,
    more: { status: STATUS.finished, servicejobtype: TYPE.maintenance },
  },
  {
    id: JOB.pool,
    name: 'Thermostate ersetzen',
    description: 'Zwölf Heizkörper, Material liegt beim Hauswart.',
    branch: 1004,
    hour: 15,
    employee: 0,
    more: { status: STATUS.created },
  },
  {
    id: JOB.poolFilter,
    name: 'Wasserfilter tauschen',
    description: 'Filter im Keller links.',
    branch: 1009,
    hour: 16,
    employee: 0,
    more: { status: STATUS.created },
  },
  {
    id: JOB.colleague,
    name: 'Wärmepumpe einregulieren',
    description: 'Nachkontrolle nach der Inbetriebnahme.',
    branch: 1014,
    hour: 11,
    employee: 2,
    more: { servicejobtype: TYPE.maintenance },
  },
];

/**
 * Looks up the branch by id here, so that createJob can also serve callers that already hold a
 * branch.
 */
export function createServiceJobs(branches: readonly Branch[]): Job[] {
  return SERVICE_JOBS.map((plan) => createJob(plan, find(branches, plan.branch)));
}

/**
 * The plan comes without its branch number because the whole branch is passed beside it; this
 * leaves no chance of the two disagreeing.
 */
export function createJob(plan: Omit<JobPlan, 'branch'>, branch: Branch): Job {
  // The default replaces only undefined. An explicit 0 stays 0 and leads to a job without an
  // employee.
  const { id, name, description, hour, employee = LOGIN_EMPLOYEE_ID, more } = plan;
  const accountingnumber = `A-${id}`;
  // Spreading 0 adds no key, so a pool job has no employee field at all. As more comes last,
  // JOB.pool goes from status 15 to 10 and JOB.cooling from priority 3 to 1. The label is built
  // before that, so a name given in more would not reach it.
  return {
    id,
    label: `${accountingnumber} ${name}`,
    accountingnumber,
    name,
    description,
    status: STATUS.assigned,
    priority: 3,
    plannedtime: today(hour),
    createdtstamp: today(8, 0, -6),
    ...(employee && { employee: reference(employees, employee) }),
    supervisor: reference(employees, 20),
    ...placeOf(branch),
    ...more,
  };
}

/** What a job tells of the customer it is for. */
function placeOf(branch: Branch) {
  // The same branch serves as place of work, customer and recipient. Address and contact appear
  // flat beside the references, some under two names, so a change in the mapping has to cover
  // both.
  return {
    branch: referenceTo(branch),
    customerbranch: referenceTo(branch),
    recipientbranch: referenceTo(branch),
    location: branch.location,
    branchname: branch.name,
    branchfullstreet: branch.fullstreet,
    branchcity: branch.pcdecity,
    fullstreet: branch.fullstreet,
    pcdecity: branch.pcdecity,
    validcustomername: branch.name,
    validpersonstring: branch.defaultperson.label,
    validphonenumber: branch.defaultpersonphone,
    validmail: branch.defaultpersonemail,
    validlatitude: branch.validlatitude,
    validlongitude: branch.validlongitude,
    validmatchingradius: branch.validmatchingradius,
    geodataisaddresspreciseormanual: branch.geodataisaddresspreciseormanual,
    geodataismanual: branch.geodataismanual,
  };
}
