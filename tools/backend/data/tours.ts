/*
 * Builds tours, stops and delivery jobs from short plans, with the ids of stops and jobs handed
 * out by position. createTours joins the fixed stops, further ones for the delivery tour and those
 * of made-up tours. It makes the tours first, because stops and jobs refer to them, then walks the
 * stops once to create their jobs. A job carries its tour and stop, and a stop lists the ids of
 * its jobs.
 */
import type { Branch } from './branches.ts';
import { cars } from './cars.ts';
import { employees, LOGIN_EMPLOYEE_ID } from './employees.ts';
import { createJob, STATUS, type Job, type JobPlan } from './jobs.ts';
import { find, reference, type Reference, type SentRecord } from './reference.ts';
import { today } from './today.ts';

/** The tours of the day, with a delivery job for each customer. */

export const TOUR = { delivery: 301, quick: 302, liestal: 311, rheinfelden: 312 } as const;

const TYPE = { normal: 200, quick: 300 } as const;

/**
 * The members without readonly change while a tour is worked on; createTour sets only status among
 * them and leaves the optional ones out.
 */
export interface Tour extends SentRecord, Reference {
  readonly shortname: string;
  readonly templatetournumber: string;
  readonly employee: Reference;
  readonly car: Reference;
  readonly stops: number;
  status: number;
  startTstamp?: number;
  endTstamp?: number;
  takenover?: boolean;
  cardPaymentDone?: boolean;
}

export interface TourStop extends Reference {
  readonly tour: Reference;
  sjidlist: string;
  readonly branchidlist: string;
  arrivaltstamp?: number;
  departuretstamp?: number;
}

interface TourPlan {
  readonly id: number;
  readonly shortname: string;
  readonly description: string;
  readonly template: string;
  /**
   * Full hours, but the planned start is set 30 minutes after the first: [7, 16] means 07:30 to
   * 16:00.
   */
  readonly hours: readonly [from: number, to: number];
  readonly car: number;
  readonly trailer?: number;
  readonly type?: number;
  /** The login user, unless given. */
  readonly employee?: number;
}

const TOURS: readonly TourPlan[] = [
  {
    id: TOUR.delivery,
    shortname: 'Basel',
    description: 'Ersatzteile und Verbrauchsmaterial',
    template: 'V-3',
    hours: [7, 16],
    car: 211,
    trailer: 221,
  },
  {
    id: TOUR.quick,
    shortname: 'Lörrach',
    description: 'Eilige Lieferung',
    template: 'V-9',
    hours: [16, 17],
    car: 213,
    type: TYPE.quick,
  },
  {
    id: TOUR.liestal,
    shortname: 'Liestal',
    description: 'Oberbaselbiet',
    template: 'V-4',
    hours: [7, 15],
    car: 212,
    employee: 11,
  },
  {
    id: TOUR.rheinfelden,
    shortname: 'Rheinfelden',
    description: 'Fricktal',
    template: 'V-5',
    hours: [8, 16],
    car: 213,
    employee: 12,
  },
];

interface StopPlan {
  readonly tour: number;
  readonly hour: number;
  readonly branches: readonly number[];
  /**
   * An empty object is enough for a job, since createDelivery supplies the name, the description
   * and the hour.
   */
  readonly jobs: readonly Partial<JobPlan>[];
}

const FIRST_STOP = 401;
/**
 * Jobs count up in the order of STOPS: the fixed delivery stops hold 5101 to 5111, the quick one
 * 5112. The rows in orders.ts and the payment references name these numbers by hand, so a job
 * inserted further up would shift them.
 */
const FIRST_JOB = 5101;

/** Each job goes to the branch at its place in the list, or to the only one. */
const STOPS: readonly StopPlan[] = [
  {
    tour: TOUR.delivery,
    hour: 8,
    branches: [1002],
    jobs: [{ more: { cashing: true, topayamt: 148.5, paymentref: 'R-5101' } }],
  },
  {
    tour: TOUR.delivery,
    hour: 9,
    branches: [1003],
    jobs: [
      { more: { topayamt: 60, paymentref: 'R-5102' } },
      { more: { topayamt: 12.5, paymentref: 'R-5103', additionalinfotext: 'Küche, 2. UG' } },
    ],
  },
  {
    tour: TOUR.delivery,
    hour: 10,
    branches: [1006],
    jobs: [{ more: { additionalinfotext: 'Nicht vor 10 Uhr klingeln' } }],
  },
  {
    tour: TOUR.delivery,
    hour: 11,
    branches: [1007, 1004],
    jobs: [{}, { more: { additionalinfotext: 'Beim Hauswart abgeben' } }],
  },
  {
    tour: TOUR.delivery,
    hour: 12,
    branches: [1008],
    jobs: [{ name: 'Rücknahme Leergut', more: { isreturntransporttype: true } }],
  },
  { tour: TOUR.delivery, hour: 13, branches: [1009], jobs: [{}] },
  {
    tour: TOUR.delivery,
    hour: 14,
    branches: [1010],
    jobs: [
      { more: { cashing: true, topayamt: 86.4, paymentref: 'R-5109' } },
      { name: 'Rücknahme Leergut', more: { isreturntransporttype: true } },
    ],
  },
  { tour: TOUR.delivery, hour: 15, branches: [1012], jobs: [{}] },
  { tour: TOUR.quick, hour: 16, branches: [1013], jobs: [{ name: 'Eilsendung Dichtungen' }] },
];

/** Makes the login user's first tour as long as wanted: one stop in five has two jobs, one in seven a remark. */
function furtherStops(count: number, branches: readonly Branch[]): StopPlan[] {
  // The wanted count includes the fixed stops, of which the delivery tour has eight: 20 adds 12,
  // while 0 gives -8 and so adds none.
  const missing = count - STOPS.filter(({ tour }) => tour === TOUR.delivery).length;
  return Array.from({ length: Math.max(missing, 0) }, (_, made): StopPlan => {
    const branch = branches[made % branches.length];
    // The remainder is 0 for the stops 0, 7, 14 and so on, which get the remark; the same test
    // with 5 below gives the second job. Stop 0 has both.
    const job = made % 7 ? {} : { more: { additionalinfotext: 'Beim Hauswart abgeben' } };
    // made stays below count, so the hour runs from 15 to 19 at most: with a count of 20, stop 11
    // gets 15 + floor(55 / 20) = 17.
    return {
      tour: TOUR.delivery,
      hour: 15 + Math.floor((made * 5) / count),
      branches: branch ? [branch.id] : [],
      jobs: made % 5 ? [job] : [job, {}],
    };
  });
}

const STOPS_OF_MADE_UP_TOURS = 40;
const FIRST_MADE_UP_TOUR = 1001;

/** Further tours with a job at each stop, for measuring. */
function madeUpTours(jobCount: number, branches: readonly Branch[]) {
  const tours: TourPlan[] = [];
  const stops: StopPlan[] = [];
  for (let made = 0; made < jobCount; made += 1) {
    const number = Math.floor(made / STOPS_OF_MADE_UP_TOURS);
    const id = FIRST_MADE_UP_TOUR + number;
    // A tour is opened by its first job, so 85 jobs make three tours: two with 40 stops and one
    // with 5. No jobs make no tours.
    if (made % STOPS_OF_MADE_UP_TOURS === 0) {
      const shortname = `Runde ${number + 1}`;
      tours.push({ id, shortname, description: '', template: `R-${number + 1}`, hours: [7, 17], car: 211 });
    }
    const branch = branches[made % branches.length];
    // The hours go from 7 to 16 and then start again, so the eleventh stop of a tour is back at 7.
    if (branch) stops.push({ tour: id, hour: 7 + (made % 10), branches: [branch.id], jobs: [{}] });
  }
  return { tours, stops };
}

export function createTours(branches: readonly Branch[], madeUpJobs: number, stopsOfFirstTour = 0) {
  const madeUp = madeUpTours(madeUpJobs, branches);
  // The fixed stops must come first, so that they keep the ids 401 to 409 and their jobs the
  // numbers from 5101, however many stops are added.
  const stopPlans = [...STOPS, ...furtherStops(stopsOfFirstTour, branches), ...madeUp.stops];
  const branchOf = new Map(branches.map((branch) => [branch.id, branch]));
  const tours = [...TOURS, ...madeUp.tours].map((plan) =>
    createTour(plan, stopPlans.filter(({ tour }) => tour === plan.id).length),
  );
  const jobs: Job[] = [];
  const tourStops = stopPlans.map((plan, index): TourStop => {
    const tour = reference(tours, plan.tour);
    // The map spares a search through all branches for each stop; find runs only for an id that
    // the map lacks, and then throws.
    const at = plan.branches.map((id) => branchOf.get(id) ?? find(branches, id));
    const stop = { id: FIRST_STOP + index, label: at.map(({ name }) => name).join(', ') };
    const stopJobs = plan.jobs.map((job, place) => {
      const branch = at[place] ?? at[0];
      if (!branch) throw new Error(`Stop ${stop.id} has no branch`);
      return createDelivery(FIRST_JOB + jobs.length + place, plan.hour, job, branch, {
        tour,
        tourstop: stop,
      });
    });
    // Added only after the whole stop is mapped: the ids above are FIRST_JOB + jobs.length +
    // place, and a push in between would count a job twice.
    jobs.push(...stopJobs);
    // The second stop gets the sjidlist 5102_5103, the fourth the branchidlist 1007_1004.
    return {
      ...stop,
      tour,
      sjidlist: stopJobs.map(({ id }) => id).join('_'),
      branchidlist: plan.branches.join('_'),
    };
  });
  // Counts on across the tours instead of starting anew: the job of the quick tour gets 12.
  jobs.forEach((job, index) => (job.tourordernumber = index + 1));
  return { tours, tourStops, jobs };
}

function createTour(plan: TourPlan, stops: number): Tour {
  const { id, shortname, description, template, hours, type = TYPE.normal } = plan;
  return {
    id,
    label: `Tour ${shortname}`,
    shortname,
    description,
    status: STATUS.assigned,
    extid: `T${id}`,
    tournumber: `T-${id}`,
    templatetournumber: template,
    type,
    tourdate: today(0),
    plannedstarttstamp: today(hours[0], 30),
    plannedendtstamp: today(hours[1]),
    stops,
    employee: reference(employees, plan.employee ?? LOGIN_EMPLOYEE_ID),
    car: reference(cars, plan.car),
    ...(plan.trailer && { trailer: reference(cars, plan.trailer) }),
  };
}

function createDelivery(
  id: number,
  hour: number,
  { more, ...plan }: Partial<JobPlan>,
  branch: Branch,
  place: { tour: Reference; tourstop: Reference },
): Job {
  // Spread order decides: a name in the plan replaces the default one, and more is taken out of
  // the plan so that it adds to the members here instead of replacing them all. Hour 9 gives an
  // arrival between 09:00 and 10:30.
  return createJob(
    {
      id,
      name: `Lieferung ${branch.name}`,
      description: 'Ware gemäss Lieferschein',
      hour,
      ...plan,
      more: {
        ...place,
        arrivalearliest: today(hour),
        arrivallatest: today(hour + 1, 30),
        weightkilos: 24.5,
        servicejobtype: { id: 4, label: 'Lieferung' },
        ...more,
      },
    },
    branch,
  );
}

/** Nobody else's tour reaches the login user, who may still hand a stop over to one. */
export function isOwn({ employee }: { readonly employee?: Reference }): boolean {
  // A record without an employee is not the login user's own.
  return employee?.id === LOGIN_EMPLOYEE_ID;
}
