/*
 * Measures how the app takes in downloaded data: a day of jobs with order items, and a catalogue
 * of articles. Made-up records are put into prepared replies, which answer hands to the
 * DownloadService in place of its fetch, and the app's own services then process them. Replies are
 * used up in the order of the requests, so the list given to answer has to fit the syncs that
 * follow it. whenReady is the gate that the other measurements wait at before they touch any data.
 */
import type { EnvironmentInjector } from '@angular/core';
import { AppParameter } from '../../src/app/_model/app-parameter';
import type { Databag } from '../../src/app/_model/kez-object';
import { AppParameterService } from '../../src/app/_services/app-parameter/app-parameter.service';
import { BranchesZivadOervice } from '../../src/app/_services/branches/branches-zivad-oervice';
import { APILevel } from '../../src/app/_services/communication/api-level';
import { DownloadService } from '../../src/app/_services/data/download.service';
import { InitializeStatus } from '../../src/app/_services/initialize/initialize-aware';
import { InitializeService } from '../../src/app/_services/initialize/initialize.service';
import { whenSettled } from '../../src/app/_services/initialize/when-settled';
import { MaterialsZivadOervice } from '../../src/app/_services/materials/materials-zivad-oervice';
import { DbPersistenceService } from '../../src/app/_services/persistence/db-persistence.service';
import type { DbQuery } from '../../src/app/_services/persistence/db-query';
import { JobDownloadService } from '../../src/app/_services/servicejobs/job-download.service';
import { createJobs, median, timed } from './measures.page';

const RUNS = 5;
const ARTICLES_A_PAGE = 1000;

const reference = (id: number, label: string) => ({ id, label });

/**
 * The remainders spread the items over articles, tours and jobs. With 100 jobs, index 5 belongs to
 * job id 6 with the label J5, which is the id and number that createJobs gives its job at index 5;
 * index 8 is divisible by 4 and has no job.
 */
function createOrderItems(count: number, jobs: number): Databag[] {
  return Array.from({ length: count }, (_, index) => ({
    id: index + 1,
    label: `Article ${index % 900}`,
    material: reference(index % 900, `Article ${index % 900}`),
    tour: reference(index % 9, `Tour ${index % 9}`),
    // The others are the load of their tour.
    servicejob: index % 4 ? reference((index % jobs) + 1, `J${index % jobs}`) : undefined,
    posidx: String(index * 10),
    type: 'OITDF',
    unit: 'pcs',
    amtord: 1 + (index % 12),
    weightkilos: 1.5,
    posvalue: 12.5,
  }));
}

/**
 * The sort key is padded so that sorting as text gives the order of the numbers: 42 becomes
 * 000042.
 */
function createArticles(count: number): Databag[] {
  return Array.from({ length: count }, (_, index) => ({
    id: index + 1,
    label: `${index} Ball valve, brass, nickel-plated`,
    name: 'Ball valve, brass, nickel-plated',
    unit: 'pcs',
    groupid: `G${index % 40}`,
    extid: `4711-${index}`,
    searchkey: `BALLVALVE${index}`,
    subgroupname: 'Valves',
    sortkey: String(index).padStart(6, '0'),
    isexternal: false,
    isdeposit: false,
    taxcode: 'N',
    itemidentifier: [{ label: `40123456${index}`, syscode: 'EAN13' }],
    ...Object.fromEntries(Array.from({ length: 10 }, (__, member) => [`custom${member}`, `value ${index}`])),
  }));
}

/** Lets the downloads get these replies, one after the other, without a server. */
function answer(injector: EnvironmentInjector, replies: readonly string[]): void {
  // A copy, since shift empties the list.
  const left = [...replies];
  // Own properties of the instance hide those of its class. They are configurable because each
  // further call of answer defines them again, which would otherwise throw. Parsing happens inside
  // fetch, so it counts towards a timed sync; once the replies are used up, a request gets an
  // empty list.
  Object.defineProperties(injector.get(DownloadService), {
    isSignedIn: { value: true, configurable: true },
    fetch: { value: async (): Promise<unknown> => JSON.parse(left.shift() ?? '[]'), configurable: true },
  });
}

/** Milliseconds for taking over the download of a day, and for nothing but its prepared inserts. */
export async function takeOverDay(
  injector: EnvironmentInjector,
  jobs: number,
  orderItems: number,
): Promise<{ download: number; inserts: number }> {
  const persistence = injector.get(DbPersistenceService);
  const download = injector.get(JobDownloadService);
  await whenReady(injector);
  injector.get(AppParameterService).appParameters$.next(new AppParameter({ 'kezmc.mode.jobsource': 3 }));
  const reply = JSON.stringify({ jobs: createJobs(jobs), orderitems: createOrderItems(orderItems, jobs) });
  // Kept for the wrapper below to call, and to put back before the inserts are timed.
  const executeBatch = persistence.executeBatch.bind(persistence);
  const downloads: number[] = [];
  const inserts: number[] = [];
  for (let run = 0; run < RUNS; run++) {
    const queries: DbQuery[] = [];
    persistence.executeBatch = async (target, batch) => {
      // Not those of the log.
      queries.push(...batch.filter(({ statement }) => /servicejobs|orderitems/.test(statement)));
      await executeBatch(target, batch);
    };
    // The untimed sync takes the empty object, the timed one the whole day. So each timed sync
    // follows the same empty reply and not the day of the run before.
    answer(injector, ['{}', reply]);
    await download.sync(APILevel.APILEVEL);
    downloads.push(await timed(() => download.sync(APILevel.APILEVEL)));
    // Put back first, so that neither the next sync nor the replay adds to the recorded queries.
    persistence.executeBatch = executeBatch;
    answer(injector, ['{}']);
    await download.sync(APILevel.APILEVEL);
    // Replays the recorded statements in one transaction, without parsing or the services; what
    // the download takes beyond this is spent around the database.
    inserts.push(await timed(() => persistence.transaction((transaction) => transaction.runSet(queries))));
  }
  // The replay went past the services, so a last ordinary sync brings the day in through them.
  answer(injector, [reply]);
  await download.sync(APILevel.APILEVEL);
  return { download: median(downloads), inserts: median(inserts) };
}

/** Milliseconds for downloading three changes of so many articles, and for reading all articles. */
export async function changeArticles(
  injector: EnvironmentInjector,
  count: number,
): Promise<{ changes: number; reading: number }> {
  const materials = injector.get(MaterialsZivadOervice);
  await whenReady(injector);
  const articles = createArticles(count);
  // With 2500 articles there are three pages of 1000, 1000 and 500. All but the last end with an
  // extra entry that carries the next id, here 1 and 2.
  const pages = Array.from({ length: Math.ceil(count / ARTICLES_A_PAGE) }, (_, page) =>
    articles.slice(page * ARTICLES_A_PAGE, (page + 1) * ARTICLES_A_PAGE),
  ).map((page, index, all) => (index < all.length - 1 ? [...page, { '#nextid': index + 1 }] : page));
  // Only the first reply wraps its page in an object; the following ones are bare lists.
  answer(
    injector,
    pages.map((page, index) => JSON.stringify(index ? page : { materials: page })),
  );
  await materials.sync();
  const reading = await timed(async () => {
    await materials.initialize();
    await materials.whenLoaded();
  });
  const changes: number[] = [];
  for (let run = 0; run < RUNS; run++) {
    // The window moves on by one article a run: run 0 sends the articles at 0 to 2, run 4 those at
    // 4 to 6.
    answer(injector, [JSON.stringify({ materials: articles.slice(run, run + 3) })]);
    changes.push(await timed(() => materials.sync()));
  }
  return { changes: median(changes), reading };
}

/** Milliseconds until all that is stored is loaded: the first page waits for it. */
export async function startApp(injector: EnvironmentInjector): Promise<{ start: number }> {
  // Tells something only as the first call in a fresh app, since the other measurements wait for
  // the same loading.
  return { start: await timed(() => whenReady(injector)) };
}

export async function forgetBranches(injector: EnvironmentInjector): Promise<void> {
  await injector.get(BranchesZivadOervice).clear();
}

export async function whenReady(injector: EnvironmentInjector): Promise<void> {
  const { appStatus$ } = injector.get(InitializeService);
  // Throws for any other settled status, so that a failed start gives no figures for an app
  // without data.
  const status = await whenSettled({ initializeStatus$: appStatus$ });
  if (status !== InitializeStatus.INITIALIZED) throw new Error('The app could not load its data');
}
