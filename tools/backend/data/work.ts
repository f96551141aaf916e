/*
 * Turns short plan tables into the full records of one working day: jobs, tours, stops, crew rows
 * and job sections. Service jobs, the pool job and the jobs of the tour stops pass through one
 * builder, which fills in defaults and copies address and contact data from the branch. The stop
 * table feeds the stop count of the delivery tour, the stop records and the delivery jobs, so
 * their numbers agree as long as they come from there. Records are built anew at each call, with
 * times taken from today(), while the branches are created once when the module loads.
 */
import { createBranches, type Branch } from './branches.ts';
import { cars } from './cars.ts';
import { employees, LOGIN_EMPLOYEE_ID } from './employees.ts';
import { reference, referenceTo, type Reference } from './reference.ts';
import { today } from './today.ts';

/** The day of the login user: a tour with its stops, and jobs of the service crew. */

export const JOB = { heating: 5001, ventilation: 5002, cooling: 5003, standby: 5004, pool: 5090 } as const;
export const TOUR = { delivery: 301, quick: 302 } as const;
export const TAG_TEMPLATE: Reference = { id: 1, label: 'Abnahme Heizung' };
export const BILL_OF_QUANTITIES: Reference = { id: 1, label: 'Leistungsverzeichnis Erlenmatt' };

/**
 * Holds what differs between jobs; job() supplies the rest. Fields in `more` are spread last and
 * replace a default of the same name: the pool job gets status 10 instead of 15, and the cooling
 * job priority 1 instead of 3.
 */
interface JobPlan {
  readonly id: number;
  readonly name: string;
  readonly description: string;
  readonly branch: number;
  readonly hour: number;
  readonly more?: object;
}

/**
 * The order counts: crews() gives the first job that it keeps a second person and uses the
 * positions as sort values.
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
      billofquantitiestemplatevalid: BILL_OF_QUANTITIES,
      servicejobtype: { id: 1, label: 'Montage' },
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
      servicejobtype: { id: 2, label: 'Wartung' },
    },
  },
  {
    id: JOB.cooling,
    name: 'Störung Kühlraum',
    description: 'Kühlraum hält die Temperatur nicht. Schlüssel bei der Rezeption.',
    branch: 1003,
    hour: 13,
    more: { priority: 1, servicejobtype: { id: 3, label: 'Störung' }, keywordlist: 'Kälte,Dringend' },
  },
  {
    id: JOB.standby,
    name: 'Pikettdienst',
    description: 'Sammelauftrag für Einsätze ausserhalb der Arbeitszeit.',
    branch: 1001,
    hour: 18,
    more: { ispermanentjob: true },
  },
];

/** Found by the job search only. */
const POOL_JOB: JobPlan = {
  id: JOB.pool,
  name: 'Thermostate ersetzen',
  description: 'Zwölf Heizkörper, Material liegt beim Hauswart.',
  branch: 1004,
  hour: 15,
  more: { status: 10 },
};

/**
 * One visit at a branch. Its jobs share the branch and the hour, and `more` holds what is special
 * to a single job.
 */
interface StopPlan {
  readonly id: number;
  readonly branch: number;
  readonly hour: number;
  readonly jobs: readonly { readonly id: number; readonly more?: object }[];
}

/**
 * Stops and their jobs stand in driving order, because tourJobs() numbers the jobs by position:
 * 5101 becomes 1, 5102 and 5103 become 2 and 3, and 5105 ends as 5.
 */
const STOPS: readonly StopPlan[] = [
  {
    id: 401,
    branch: 1002,
    hour: 8,
    jobs: [{ id: 5101, more: { cashing: true, topayamt: 148.5, paymentref: 'R-5101' } }],
  },
  {
    id: 402,
    branch: 1003,
    hour: 9,
    jobs: [{ id: 5102 }, { id: 5103, more: { additionalinfotext: 'Küche, 2. UG' } }],
  },
  {
    id: 403,
    branch: 1006,
    hour: 10,
    jobs: [{ id: 5104, more: { additionalinfotext: 'Nicht vor 10 Uhr klingeln' } }],
  },
  { id: 404, branch: 1008, hour: 13, jobs: [{ id: 5105, more: { isreturntransporttype: true } }] },
];

const customers = createBranches();

/**
 * Throws on an unknown number, so that a wrong branch in a plan shows up at once and not as a job
 * without an address.
 */
function customer(id: number): Branch {
  const branch = customers.find((candidate) => candidate.id === id);
  if (!branch) throw new Error(`There is no branch ${id}`);
  return branch;
}

/**
 * The branch number of the plan is renamed to branchId because `branch` here is the whole record.
 * One branch serves as branch, customer and recipient alike, and its street, city and contact are
 * copied into flat fields. The label joins both names of the job: 5002 becomes "A-5002 Lüftung
 * warten".
 */
function job({ id, name, description, branch: branchId, hour, more }: JobPlan) {
  const branch = customer(branchId);
  const accountingnumber = `A-${id}`;
  return {
    id,
    label: `${accountingnumber} ${name}`,
    accountingnumber,
    name,
    description,
    status: 15,
    priority: 3,
    plannedtime: today(hour),
    createdtstamp: today(8, 0, -6),
    employee: reference(employees, LOGIN_EMPLOYEE_ID),
    supervisor: reference(employees, 20),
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
    ...more,
  };
}

/**
 * Follows the defaults in job(). Keys that come in through `more`, such as tour or equipment, are
 * not part of the type, since `more` is only known as an object.
 */
export type Job = ReturnType<typeof job>;

export function serviceJobs(): Job[] {
  return SERVICE_JOBS.map(job);
}

export function poolJobs(): Job[] {
  return [job(POOL_JOB)];
}

export function tours() {
  // Shared by both tours, so they have the same day, driver and status.
  const plan = { status: 15, tourdate: today(0), employee: reference(employees, LOGIN_EMPLOYEE_ID) };
  return [
    {
      ...plan,
      id: TOUR.delivery,
      label: 'Tour Basel',
      shortname: 'Basel',
      description: 'Ersatzteile und Verbrauchsmaterial',
      tournumber: 'T-301',
      templatetournumber: 'V-3',
      type: 200,
      plannedstarttstamp: today(7, 30),
      plannedendtstamp: today(15),
      stops: STOPS.length,
      car: reference(cars, 211),
      trailer: reference(cars, 221),
    },
    {
      ...plan,
      id: TOUR.quick,
      label: 'Schnelltour Lörrach',
      shortname: 'Lörrach',
      description: 'Eilige Lieferung',
      tournumber: 'T-302',
      templatetournumber: 'V-9',
      type: 300,
      plannedstarttstamp: today(16),
      plannedendtstamp: today(17),
      stops: 0,
      car: reference(cars, 213),
    },
  ];
}

/**
 * Every stop belongs to the delivery tour; the quick tour has none. Job numbers are joined with an
 * underscore, so stop 402 yields "5102_5103".
 */
export function tourStops() {
  return STOPS.map(({ id, branch, jobs }) => ({
    id,
    label: customer(branch).name,
    tour: { id: TOUR.delivery, label: 'Tour Basel' },
    sjidlist: jobs.map((stopJob) => stopJob.id).join('_'),
    branchidlist: String(branch),
  }));
}

export function tourJobs(): Job[] {
  // Flattens the stops into one list of jobs. The stop stays nested under its own key, since both
  // it and the job have an id.
  const stopJobs = STOPS.flatMap(({ jobs, ...stop }) => jobs.map((stopJob) => ({ ...stopJob, stop })));
  // The index runs on across stops, which makes the order number unique within the tour. Fields of
  // the single job come after the tour fields and win over them. The arrival window of a stop at
  // hour 8 runs from 8:00 to 9:30.
  return stopJobs.map(({ id, more, stop: { id: stopId, branch, hour } }, index) =>
    job({
      id,
      name: `Lieferung ${customer(branch).name}`,
      description: 'Ware gemäss Lieferschein',
      branch,
      hour,
      more: {
        tour: { id: TOUR.delivery, label: 'Tour Basel' },
        tourstop: { id: stopId, label: customer(branch).name },
        tourordernumber: index + 1,
        arrivalearliest: today(hour),
        arrivallatest: today(hour + 1, 30),
        weightkilos: 24.5,
        servicejobtype: { id: 4, label: 'Lieferung' },
        ...more,
      },
    }),
  );
}

/** Who is planned for which job: the login user leads, an apprentice comes along to the first one. */
export function crews() {
  const leader = LOGIN_EMPLOYEE_ID;
  // The standby job gets no crew. Filtering comes before numbering, so the sort values have no
  // gap.
  const planned = SERVICE_JOBS.filter(({ id }) => id !== JOB.standby);
  // An index of 0 is falsy, so only the first job gets employee 8 as well, along with flag W and
  // the comment. Three jobs thus give four rows.
  return planned.flatMap(({ id, hour }, index) =>
    (index ? [leader] : [leader, 8]).map((empid) => ({
      jobid: id,
      empid,
      leader,
      plannedfromts: today(hour),
      sortvalue: String(index),
      startatflag: index ? 'J' : 'W',
      worktypeid: 2,
      comment: index ? '' : 'Leiter mitnehmen',
      carid: 201,
      isborrowed: false,
      islent: false,
    })),
  );
}

/**
 * A flat list that forms a tree through `parent`, which has to name an id of this list and must
 * not lead back to the section itself.
 */
const SECTIONS = [
  { id: 601, name: 'Haus A' },
  { id: 602, name: 'Erdgeschoss', parent: 601 },
  { id: 603, name: 'Technikraum', parent: 602 },
  { id: 604, name: 'Obergeschoss', parent: 601 },
  { id: 605, name: 'Haus B' },
];

export function jobSections() {
  const labelled = SECTIONS.map(({ id, name }) => ({ id, label: name }));
  // Counts the steps up to the root: 603 has the parent 602, which has 601, so its level is
  // LEVEL_3. A section without a parent ends the recursion; a circle of parents would never end.
  const depth = (id?: number): number =>
    id ? 1 + depth(SECTIONS.find((section) => section.id === id)?.parent) : 0;
  // Top sections get no parentjobsection key at all, because spreading undefined adds nothing.
  return SECTIONS.map(({ id, name, parent }) => ({
    id,
    label: name,
    name,
    extid: `S${id}`,
    level: `LEVEL_${depth(id)}`,
    servicejob: { id: JOB.heating, label: `A-${JOB.heating}` },
    ...(parent && { parentjobsection: reference(labelled, parent) }),
  }));
}
