import { ArticleMaster } from '../article-master.ts';
import { createArticles } from './articles.ts';
import { billOf } from './bills-of-quantities.ts';
import { branchTypes, createBranches } from './branches.ts';
import { createCargoItems } from './cargo.ts';
import { cars } from './cars.ts';
import { createCrews } from './crews.ts';
import { employees } from './employees.ts';
import { createExtFiles } from './ext-files.ts';
import { createServiceJobs, type Job } from './jobs.ts';
import { createDrives, createJournal } from './journal.ts';
import { createOrderItems } from './orders.ts';
import { createPins } from './pins.ts';
import { createJobSections } from './sections.ts';
import { createTagStates } from './tags.ts';
import { createTickets } from './tickets.ts';
import { createTours, isOwn } from './tours.ts';
import type { JsonObject } from '../endpoint.ts';

export { LOGIN_NAME } from './employees.ts';

/** How many records the login user gets at least; beyond the real ones they are made up, the same ones each time. */
export interface CompanySize {
  readonly branches?: number;
  readonly jobs?: number;
  /** Of the first tour. */
  readonly stops?: number;
  readonly orderItems?: number;
  readonly articles?: number;
  readonly files?: number;
}

export const BIG_COMPANY: CompanySize = {
  branches: 5_000,
  jobs: 2_000,
  orderItems: 10_000,
  articles: 30_000,
};

/** Numbers from here on belong to records that the users' reports created. */
const FIRST_NEW_ID = 5_000_000;

/**
 * The made-up company, "Alpenhof Haustechnik" around Basel, as one running back end holds it. Its day is today
 * and begins as the data files tell; from then on the users' reports change it.
 */
export function createCompany(size: CompanySize = {}) {
  const branches = createBranches(size.branches);
  const serviceJobs: Job[] = createServiceJobs(branches).map((job) => ({ ...job, ...billOf(job.id) }));
  const ownDeliveries = createTours(branches, 0, size.stops);
  const missing = (size.jobs ?? 0) - [...serviceJobs, ...ownDeliveries.jobs].filter(isOwn).length;
  const {
    tours,
    tourStops,
    jobs: deliveries,
  } = missing > 0 ? createTours(branches, missing, size.stops) : ownDeliveries;
  const jobs = [...serviceJobs, ...deliveries];
  const articles = createArticles(size.articles);
  const orderItems = createOrderItems(articles, jobs, tours, size.orderItems);
  let newId = FIRST_NEW_ID;
  return {
    employees,
    branches,
    branchTypes: [...branchTypes],
    cars: cars.map((car) => ({ ...car })),
    articles: new ArticleMaster(articles),
    jobs,
    jobSections: createJobSections(jobs),
    crews: createCrews(),
    tours,
    tourStops,
    orderItems,
    cargoItems: createCargoItems(jobs, tours),
    extFiles: createExtFiles(jobs, ownDeliveries.jobs, orderItems, size.files),
    pins: createPins(),
    tickets: createTickets(jobs),
    tagStates: createTagStates(),
    journal: createJournal(),
    drives: createDrives(),
    /** The car that the login user drives. */
    usedCar: 201,
    /** Where cars were last reported, by their numbers. */
    carPositions: new Map<number, { latitude: number; longitude: number; positiontstamp: number }>(),
    /** Forms that were sent in, by the number that the reply gave them. */
    submissions: new Map<number, { readonly pdf?: number }>(),
    /** The values of each form of a device, as they came last. */
    bookedForms: new Map<string, JsonObject>(),
    nextId: () => (newId += 1),
  };
}

export type Company = ReturnType<typeof createCompany>;
