/*
 * Runs the download against a test back end and a device whose storage outlives a restart of the
 * app. Most tests start the app, answer every request with one prepared reply, go through presync,
 * sync and postsync and compare the visible lists; many then start the app again to compare what
 * was really stored. The back end is shared by all tests and reset before each, while the device
 * is made anew. The two days differ in nearly every record, so that a mixture of both would show.
 */
import { TestBed } from '@angular/core/testing';
import { type Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { DayDevice } from '../../../testing/day-device';
import { AppParameter } from '../../_model/app-parameter';
import { RemoteAction } from '../../_model/remote-action';
import { ServicejobStatus } from '../../_model/servicejob';
import { AppParameterZivadOervice } from '../app-parameter/app-parameter-zivad-oervice';
import { BranchesZivadOervice } from '../branches/branches-zivad-oervice';
import { CargoItemsZivadOervice } from '../cargo-items/cargo-items-zivad-oervice';
import { GeneralClientStateService } from '../client-state/general-client-state.service';
import { APILevel } from '../communication/api-level';
import { EmpJobMappingsZivadOervice } from '../emp-job-mapping/emp-job-mappings-zivad-oervice';
import { JobSectionsZivadOervice } from '../job-section/job-sections-zivad-oervice';
import { LocalStatusService } from '../local-status/local-status.service';
import { OrderItemsZivadOervice } from '../order-items/order-items-zivad-oervice';
import { PreferencesService } from '../preferences/preferences.service';
import { ReasonsZivadOervice } from '../reasons/reasons-zivad-oervice';
import { TourStopsZivadOervice } from '../tour-stop/tour-stops-zivad-oervice';
import { TourZivadOervice } from '../tour/tour-zivad-oervice';
import { JobDownloadMember } from './job-download-member';
import { JobDownloadService } from './job-download.service';
import { ServicejobsZivadOervice } from './servicejobs-zivad-oervice';

const NOW = Date.now();

/**
 * Job 500 has a tour, a stop, a section and a planning entry, while 501 has none of them and shows
 * up in the job list only.
 */
const FIRST_DAY = {
  reasons: [{ id: 1, label: 'Late' }],
  branches: [{ id: 70, label: 'Customer', location: {} }],
  tours: [{ id: 9, label: 'T9', status: 15 }],
  tourStops: [{ id: 91, label: 'Stop 91', tour: { id: 9 }, sjidlist: '500' }],
  empjobmapping: [{ jobid: 500, empid: 11, plannedfromts: NOW, sortvalue: '1' }],
  jobsections: [{ id: 31, label: 'Roof', servicejob: { id: 500 }, level: 'LEVEL_1' }],
  jobs: [
    { id: 500, label: 'J500', status: 20, tour: { id: 9 }, tourstop: { id: 91 } },
    { id: 501, label: 'J501', status: 20 },
  ],
};
/**
 * Only job 500 comes again, with another status and without its tour. Job 503 bears the accounting
 * number 'NEW', the one that the tests give to a job made on the device, and so takes that job's
 * place.
 */
const SECOND_DAY = {
  reasons: [{ id: 2, label: 'Closed' }],
  branches: [{ id: 71, label: 'Other customer', location: {} }],
  tours: [{ id: 10, label: 'T10', status: 15 }],
  tourStops: [{ id: 92, label: 'Stop 92', tour: { id: 10 }, sjidlist: '502' }],
  empjobmapping: [{ jobid: 502, empid: 11, plannedfromts: NOW, sortvalue: '1' }],
  jobsections: [{ id: 32, label: 'Cellar', servicejob: { id: 502 }, level: 'LEVEL_1' }],
  jobs: [
    { id: 500, label: 'J500', status: 32 },
    { id: 502, label: 'J502', status: 20 },
    { id: 503, label: 'J503 New', status: 15, accountingnumber: 'NEW' },
  ],
};

/**
 * Spread with another kezId, it also serves as the id of other jobs.
 */
const J500 = { kezId: 500, objRef: 'kez/ServiceJob' };

const labels = (objects: { label: string }[]) => objects.map(({ label }) => label);

describe('the download of the jobs', () => {
  let backend: Backend;
  let device: DayDevice;

  // Starts the app on what the device has stored. The services are fetched after the restart,
  // since those of an earlier start belong to the app that has ended. The source goes straight
  // into the parameters, without a request; 3 stands for a whole day with no additional jobs asked
  // for.
  async function start(jobsource: unknown = 3) {
    device.restart();
    (await device.get(AppParameterZivadOervice)).appParameters$.next(
      new AppParameter({ 'kezmc.mode.jobsource': jobsource }),
    );
    const app = {
      state: await device.get(GeneralClientStateService),
      branches: await device.get(BranchesZivadOervice),
      reasons: await device.get(ReasonsZivadOervice),
      jobs: await device.get(ServicejobsZivadOervice),
      tours: await device.get(TourZivadOervice),
      stops: await device.get(TourStopsZivadOervice),
      sections: await device.get(JobSectionsZivadOervice),
      mappings: await device.get(EmpJobMappingsZivadOervice),
      download: TestBed.inject(JobDownloadService),
    };
    // Without this wait a test could compare the lists before the stored jobs are in them.
    await app.jobs.initializeCompleted();
    return app;
  }
  type App = Awaited<ReturnType<typeof start>>;

  // '*' gives the same reply to whatever endpoint the source leads to. The order of the three
  // calls is the one that the service expects from its caller.
  async function download(app: App, reply: unknown, level = APILevel.APILEVEL): Promise<void> {
    backend.switches.set('*', { body: reply });
    await app.download.presync();
    await app.download.sync(level);
    await app.download.postsync();
  }

  // Reduces the app to labels, so that whole days can be compared at once. Planned entries are
  // looked up among the jobs: an entry whose job is gone would show as undefined instead of being
  // hidden.
  function dayOf({ jobs, tours, stops, sections, mappings, reasons, branches, state }: App) {
    return {
      jobs: labels(jobs.servicejobs$.value),
      tours: labels(tours.tours$.value),
      stops: labels(stops.tourStops$.value),
      sections: labels(sections.allJobSections$.value),
      planned: mappings.empJobMappings$.value?.map(({ jobid }) => jobs.getServiceJobById(jobid)?.label),
      reasons: labels(reasons.reasons$.value),
      branches: labels(branches.branches$.value),
      current: state.getKezObjectForForm('kez/ServiceJob', undefined)?.label,
    };
  }

  beforeAll(async () => {
    backend = await startBackend();
  });

  beforeEach(() => {
    backend.reset();
    device = new DayDevice(backend);
  });

  afterAll(() => backend.close());

  // Each state that the storage goes through during the download is restored and started as if the
  // app had ended at that moment.
  it('leaves the old day or the new one, wherever the app ends', async () => {
    // 'New' is the job that the user creates below. It is planned for today and is the current
    // one, though the back end has not sent it.
    const oldDay = {
      jobs: ['J500', 'J501', 'New'],
      tours: ['T9'],
      stops: ['Stop 91'],
      sections: ['Roof'],
      planned: ['J500', 'New'],
      reasons: ['Late'],
      branches: ['Customer'],
      current: 'New',
    };
    // J503 New has taken the place of 'New', also as the current job. The branches are the
    // exception among the lists: the old one stays beside the new one.
    const newDay = {
      jobs: ['J500', 'J502', 'J503 New'],
      tours: ['T10'],
      stops: ['Stop 92'],
      sections: ['Cellar'],
      planned: ['J502'],
      reasons: ['Closed'],
      branches: ['Customer', 'Other customer'],
      current: 'J503 New',
    };
    let app = await start();
    await download(app, FIRST_DAY);
    await app.jobs.createServicejob({ appaccountingnumber: 'NEW', name: 'New' });
    // The job just created is the last in the list.
    await app.state.setServicejobId(app.jobs.servicejobs$.value.at(-1)?.id);
    await app.state.startServicejob();
    // The restart makes sure that the old day comes from storage and not merely from memory.
    app = await start();
    expect(dayOf(app)).toEqual(oldDay);

    // Once true it stays true, so a later moment that falls back to the old day fails as well as
    // one that mixes the two.
    let isNew = false;
    for (const [moment, stored] of (await device.storedDuring(() => download(app, SECOND_DAY))).entries()) {
      device.restore(stored);
      const day = dayOf(await start());
      isNew ||= day.tours[0] === 'T10';
      // The moment stands on both sides only so that a failure tells which stored state was wrong.
      expect({ moment, ...day }).toEqual({ moment, ...(isNew ? newDay : oldDay) });
    }
    // Without this the test would also pass if the new day had never been stored.
    expect(isNew).toBe(true);
  });

  // An additional member makes the changes from within replace, which is in the middle of the
  // transaction.
  it('keeps what the user does while the new day is being stored', async () => {
    // T10 must be on the device before the second download, or the user could not change it before
    // its new record is stored.
    const both = { ...FIRST_DAY, tours: [...FIRST_DAY.tours, { id: 10, label: 'T10', status: 15 }] };
    // Declared ahead of its value because the member below refers to it, but is not called before
    // it is set.
    let app: App;
    const changes: Promise<void>[] = [];
    const meanwhile: JobDownloadMember = {
      name: 'meanwhile',
      endsAt: undefined,
      presync: async () => undefined,
      // The changes are collected and not awaited here, so that the transaction can go on without
      // them.
      replace: async () => {
        changes.push(
          app.jobs.updateStatusOfServicejob(J500, ServicejobStatus.STATUS_IN_PROGRESS),
          app.jobs.updateStatusOfServicejob({ ...J500, kezId: 501 }, ServicejobStatus.STATUS_FINISHED),
          ...app.tours.tours$.value.map(({ id }) => app.tours.updateTour(id, { takenover: true })),
          app.jobs.createServicejob({ appaccountingnumber: 'A1', name: 'Own' }),
        );
      },
      postsync: async () => undefined,
    };
    app = await start();
    await download(app, both);
    // With multi the member joins the existing ones instead of replacing them. It is added after
    // the first download, which therefore runs without changes by the user.
    device.add({ provide: JobDownloadMember, useValue: meanwhile, multi: true });
    app = await start();
    await download(app, SECOND_DAY);
    await Promise.all(changes);
    // Two changes of status, one for each of the two tours and one new job: 2 + 2 + 1 = 5. A
    // second call of replace would give more.
    expect(changes).toHaveLength(5);

    // Checks the lists in memory first and then those that a new start reads from storage.
    for (const { jobs, tours } of [app, await start()]) {
      expect(jobs.getServiceJobById(J500)?.status).toBe(ServicejobStatus.STATUS_IN_PROGRESS);
      // J501 goes although the user finished it, as the new day lacks it and it is not in use.
      // 'Own' stays, since it exists on this device only. The order does not matter here, hence
      // the sorting.
      expect(labels(jobs.servicejobs$.value).sort()).toEqual(['J500', 'J502', 'J503 New', 'Own']);
      expect(tours.tours$.value.map(({ label, takenover }) => [label, takenover])).toEqual([['T10', true]]);
    }
  });

  // Covers actions that wait before the request as well as those that appear and are accepted
  // while it is under way.
  it('keeps the order of the stops, the cash and what was given back until the back end has heard of it', async () => {
    const { download: service, jobs } = await start();
    const order = new RemoteAction({
      endpoint: 'reorderstops',
      data: {
        sjoblist: [
          { id: 500, ordernumber: 2 },
          { id: 502, ordernumber: 1 },
        ],
      },
    });
    const givenBack = new RemoteAction({ endpoint: 'unassignservicejob', data: { sjobid: 503 } });
    // The form gives a cash sum of 0 for job 500, which has to win over the 60 of the reply.
    const payment = [{ jobid: 500, topayamt: 60 }, { sumpaidcash: 0 }];
    const formdata = { formpi_payment: true, formpi_payment_key: 'payment', payment };
    const corrected = new RemoteAction({ endpoint: 'dynform', data: { options: { rawData: { formdata } } } });
    // Each job gets its place as its order number, 0, 1 and 2, and 60 in cash, so that values from
    // the waiting actions stand out.
    const day = {
      ...SECOND_DAY,
      jobs: SECOND_DAY.jobs.map((job, place) => ({ ...job, tourordernumber: place, paidamtcash: 60 })),
    };
    const values = () =>
      jobs.servicejobs$.value.map((job) => [job.id.kezId, job.tourordernumber, job.paidAmtCash]);
    backend.switches.set('*', { body: day });

    device.unsent$.next([order]);
    await service.presync();
    // Not awaited yet: the lists emitted next have to arrive while the download is running, and
    // the last of them is empty.
    const download = service.sync(APILevel.APILEVEL);
    // All are accepted when the reply is on its way.
    for (const unsent of [[givenBack, corrected], []]) device.unsent$.next(unsent);
    await download;
    // Job 500 has its order number from the waiting action and its cash from the form; 503 is
    // missing because it was given back. For 502 the action and the reply both say 1.
    expect(values()).toEqual([
      [500, 2, 0],
      [502, 1, 60],
    ]);

    // With nothing waiting, the next download has to show the plain reply, so the actions of the
    // first one must be forgotten by then.
    device.unsent$.next([]);
    await service.presync();
    await service.sync(APILevel.APILEVEL);
    expect(values()).toEqual([
      [500, 0, 60],
      [502, 1, 60],
      [503, 2, 60],
    ]);
  });

  it('keeps what the user is at, though the back end drops it', async () => {
    const app = await start();
    await download(app, FIRST_DAY);
    // Job 501 and tour 9 are both missing from the second day, so only their being in use can keep
    // them.
    await app.state.setServicejobId({ ...J500, kezId: 501 });
    await app.state.startServicejob();
    await app.state.setTourId({ kezId: 9, objRef: 'kez/Tour' });
    await download(app, SECOND_DAY);
    // The kept job and the kept tour stand before the records of the new day.
    expect(dayOf(app)).toMatchObject({
      jobs: ['J501', 'J500', 'J502', 'J503 New'],
      tours: ['T9', 'T10'],
      current: 'J501',
    });
    expect(dayOf(await start())).toMatchObject({ tours: ['T9', 'T10'], current: 'J501' });
  });

  it('follows a job to the id that the back end gives it anew', async () => {
    const app = await start();
    // The number 'NEW' links this job to 503 of the second day, though the ids 600 and 503 have
    // nothing in common.
    await download(app, { jobs: [{ id: 600, label: 'Before', appaccountingnumber: 'NEW' }] });
    await app.state.startTravel(app.jobs.servicejobs$.value[0]?.id);
    await download(app, SECOND_DAY);
    // The state must no longer name 600: that job has left the list, and the travel would lead
    // nowhere.
    expect(app.state.theState.value?.targetServiceJobId?.kezId).toBe(503);
    expect(dayOf(app).jobs).toEqual(['J500', 'J502', 'J503 New']);
  });

  it('brings what the office changes of records that the user has not changed', async () => {
    // The two numbers go into all four kinds of record, so one call changes each of them.
    const dayOfOffice = (status: number, amount: number) => ({
      jobs: [{ id: 500, label: 'J500', status, paidamtcash: amount }],
      tours: [{ id: 9, label: 'T9', status }],
      orderitems: [{ id: 1, label: 'Cement', amtdlv: amount }],
      cargoitems: [{ id: 2, label: 'Pallet', amtreturn: amount }],
    });
    const app = await start();
    await download(app, dayOfOffice(20, 12));
    await download(app, dayOfOffice(40, 7));
    // The restart happens while the array is being built, before the first round. The items below
    // are therefore asked for after it in both rounds, while the jobs and tours of the first round
    // are those of the app that ran the downloads.
    for (const { jobs, tours } of [app, await start()]) {
      const [orderItems, cargoItems] = [
        await device.get(OrderItemsZivadOervice),
        await device.get(CargoItemsZivadOervice),
      ];
      expect([
        jobs.servicejobs$.value.map(({ status, paidAmtCash }) => [status, paidAmtCash]),
        tours.tours$.value.map(({ status }) => status),
        orderItems.orderItems$.value.map(({ amtdlv }) => amtdlv),
        cargoItems.cargoItems$.value.map((item) => item.getValueFromDatabag('amtreturn')),
      ]).toEqual([[[40, 7]], [40], [7], [7]]);
    }
  });

  it('brings what the office changes of a job of which the user has changed something else', async () => {
    const withCash = (paidamtcash: number) => ({
      jobs: [{ id: 500, label: 'J500', status: 20, paidamtcash }],
    });
    const app = await start();
    await download(app, withCash(12));
    // Changes the status and nothing else, so the cash is still the back end's to change.
    await app.jobs.updateStatusOfServicejob(J500, ServicejobStatus.STATUS_IN_PROGRESS);
    // The new amount is 0 on purpose: it must replace the 12 and not be taken for a missing value.
    await download(app, withCash(0));
    for (const { jobs } of [app, await start()]) {
      const { status, paidAmtCash } = jobs.getServiceJobById(J500) ?? {};
      // 30 is the user's status, where the reply says 20; the 0 comes from the reply.
      expect([status, paidAmtCash]).toEqual([30, 0]);
    }
  });

  it('shows the device’s own status of a job until the device is reset', async () => {
    const app = await start();
    await download(app, FIRST_DAY);
    await app.jobs.updateStatusOfServicejob(J500, ServicejobStatus.STATUS_IN_PROGRESS);
    // This reply gives job 500 the status 32, which the device's own 30 has to cover, also after a
    // restart.
    await download(app, SECOND_DAY);
    const statusOf = ({ jobs }: App) => jobs.getServiceJobById(J500)?.status;
    expect(statusOf(app)).toBe(30);
    expect(statusOf(await start())).toBe(30);
    // Once the local status is gone, the 32 from the next download shows.
    await TestBed.inject(LocalStatusService).reset();
    const again = await start();
    await download(again, SECOND_DAY);
    expect(statusOf(again)).toBe(32);
  });

  // The cases fail at different points: the first has no reply at all, the second is a dictionary
  // in which one list is no list, and the third is a text instead of a dictionary.
  it.each([
    ['no connection', { drop: 'reply' } as const],
    ['no records', { body: { ...SECOND_DAY, tours: 'none' } }],
    ['a page of the network', { body: 'Please accept our terms' }],
  ])('keeps the old day after %s', async (_, rule) => {
    const app = await start();
    await download(app, FIRST_DAY);
    const before = dayOf(app);
    // The rule is set here and sync called directly, because the shared helper can only answer
    // with a body.
    backend.switches.set('*', rule);
    await expect(app.download.sync(APILevel.APILEVEL)).rejects.toThrow();
    expect(dayOf(app)).toEqual(before);
    expect(dayOf(await start())).toEqual(before);
  });

  it('keeps the old day when there is no room for the new one', async () => {
    const app = await start();
    await download(app, FIRST_DAY);
    const before = dayOf(app);
    // SQLite does not lower this limit below the present size of the file, so a limit of 1 means
    // that the file cannot grow.
    const limit = (pages: number) => device.files.open('kez').exec(`PRAGMA max_page_count = ${pages}`);
    limit(1);
    // A label of 500,000 characters needs new pages, so the storing fails part of the way through
    // the transaction.
    const branches = [{ id: 71, label: 'x'.repeat(500_000), location: {} }];
    await expect(download(app, { ...SECOND_DAY, branches })).rejects.toThrow('full');
    // Raised again before the restart, which may have to write.
    limit(100_000);
    expect(dayOf(app)).toEqual(before);
    expect(dayOf(await start())).toEqual(before);
  });

  // Number and text must act alike, and 0 must not be taken for a missing source.
  it.each([0, '0'])('replaces only the jobs from the source %j', async (source) => {
    // Uses the default source to fill all lists, so that the later comparison can show which of
    // them stay untouched.
    await download(await start(), FIRST_DAY);
    const app = await start(source);
    const before = dayOf(app);
    // This source replies with the bare list of jobs, not with a dictionary.
    await download(app, SECOND_DAY.jobs);
    expect(backend.requests.at(-1)?.endpoint).toBe('syncnotourjobs');
    expect(dayOf(app)).toEqual({ ...before, jobs: labels(SECOND_DAY.jobs) });
  });

  // The sources 2 and 5 name additional jobs in the request, 5 also when it comes as text; 3 sends
  // no names although favourites and a current job exist.
  it.each([
    [2, { requestingAdditionalSjobs: '17,42,501' }],
    ['5', { requestingAdditionalSjobs: '17,42,501' }],
    [3, {}],
  ])('asks the source %j for %j', async (source, data) => {
    const app = await start(source);
    const preferences = TestBed.inject(PreferencesService);
    for (const kezId of [17, 42]) await preferences.addServicejobToFavourites({ ...J500, kezId });
    await app.state.setServicejobId({ ...J500, kezId: 501 });
    // An empty reply will do, as only the request is looked at.
    await download(app, {});
    expect(backend.requests.at(-1)?.body).toEqual(data);
  });

  // A missing source ends the sync quietly before any request, while 12 has no endpoint and makes
  // it reject.
  it('ends without a source, and fails with one that it does not know', async () => {
    const app = await start(null);
    await download(app, FIRST_DAY);
    expect(backend.requests).toEqual([]);
    await expect(download(await start(12), FIRST_DAY)).rejects.toThrow('job source 12');
  });

  it('leaves the sections to their own download where the back end has one', async () => {
    const app = await start();
    await download(app, FIRST_DAY);
    // At this level the member for the sections is left out, so 'Roof' stays while the stops are
    // replaced.
    await download(app, SECOND_DAY, APILevel.DEDICATED_JOBSECTIONS);
    expect(dayOf(app)).toMatchObject({ sections: ['Roof'], stops: ['Stop 92'] });
    // Back at the default level the sections take part again, and every list missing from the
    // reply empties what is stored. Only the branches remain.
    await download(app, {});
    expect(dayOf(app)).toEqual({
      ...{ jobs: [], tours: [], stops: [], sections: [], planned: [], reasons: [], current: undefined },
      branches: ['Customer', 'Other customer'],
    });
  });
});
