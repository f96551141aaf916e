/*
 * Checks how a delivery at a tour stop ends: which requests are queued, in which order, and what
 * the device keeps when something fails on the way. `arrive` sets up a device and downloads the
 * day, `start` restarts the app on that device, and `finish` or `QuickDelivery` ends the delivery.
 * Tests steer this through shared variables: the form options and `changes` shape the next
 * download, `fillIn` acts for the driver in the last form, and `outbox.room` limits how many
 * requests are taken. The back end is shared by all tests, while device, outbox and alerts are new
 * for each.
 */
import { importProvidersFrom } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { type Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { DayDevice } from '../../../testing/day-device';
import { ShownAlerts } from '../../../testing/shown-alerts';
import { StoredOutbox } from '../../../testing/stored-outbox';
import { DynFormModalService } from '../../_components/dyn-form-modal/dyn-form-modal.service';
import { FormScreenshot } from '../../_components/dyn-form/form-screenshot';
import { AppParameter } from '../../_model/app-parameter';
import type { DynForm } from '../../_model/dyn-form';
import type { Menu } from '../../_model/menu-definition';
import type { RemoteAction } from '../../_model/remote-action';
import { ActionInterpreterService } from '../../_services/action-interpreter/action-interpreter.service';
import { AlertPresenter } from '../../_services/alert/alert-presenter';
import { AppParameterZivadOervice } from '../../_services/app-parameter/app-parameter-zivad-oervice';
import { BadgesZivadOervice } from '../../_services/badges/badges-zivad-oervice';
import { BranchesZivadOervice } from '../../_services/branches/branches-zivad-oervice';
import { GeneralClientStateService } from '../../_services/client-state/general-client-state.service';
import { APILevel } from '../../_services/communication/api-level';
import { CredentialsService } from '../../_services/credentials/credentials.service';
import { DataTasksService } from '../../_services/data-tasks/data-tasks.service';
import { DynFormsZivadOervice } from '../../_services/dyn-forms/dyn-forms-zivad-oervice';
import { FormSessions } from '../../_services/dyn-forms/form-sessions';
import { FileManagerService } from '../../_services/file-manager/file-manager.service';
import { ImageService } from '../../_services/image/image.service';
import { LoadingService } from '../../_services/loading/loading.service';
import { LocationService } from '../../_services/location/location.service';
import { OrderItemsZivadOervice } from '../../_services/order-items/order-items-zivad-oervice';
import { DbPersistenceService } from '../../_services/persistence/db-persistence.service';
import type { DbTarget } from '../../_services/persistence/db-target';
import { GeneralPostProcessorService } from '../../_services/post-processors/general-post-processor.service';
import { PostProcessorModule } from '../../_services/post-processors/post-processor.module';
import { RemoteActionDaoService } from '../../_services/remote-action/remote-action-dao.service';
import { RemoteActionDbDaoService } from '../../_services/remote-action/remote-action-db-dao.service';
import { RemoteActionService } from '../../_services/remote-action/remote-action.service';
import { JobDownloadService } from '../../_services/servicejobs/job-download.service';
import { ServicejobsZivadOervice } from '../../_services/servicejobs/servicejobs-zivad-oervice';
import { TourStopsZivadOervice } from '../../_services/tour-stop/tour-stops-zivad-oervice';
import { TourZivadOervice } from '../../_services/tour/tour-zivad-oervice';
import { DeliveryFinish } from './delivery-finish';
import { QuickDelivery } from './quick-delivery';
import type { StopVisit } from './stop-visit';

/**
 * `MENU` names this one as the last form of a delivery. The other two are ordinary forms, unless a
 * test puts their number into `deliveryfinishedid`.
 */
const FINISH = 31;
const NOTE = 32;
const GOODS = 33;
const STOP = { kezId: 91, objRef: 'kez/TourStop' };
const NEXT_STOP = { ...STOP, kezId: 92 };
const TOUR = { id: 9, label: 'T9' };
/**
 * Prefix of two parameters: this one switches the splitting on, and the one with `-branch`
 * appended says by what to split.
 */
const SPLIT = 'kezmc.tourmode.deliveryfinish.split';

const branch = (id: number) => ({ id, label: `B${id}`, location: { id: id + 100, label: 'Main St' } });
/**
 * A form with this option is saved by the driver and sent together with the delivery. Without it
 * the form sends itself when it is submitted.
 */
const SAVED_ONLY = 'showSaveAndCloseButton="true"';
/**
 * Expires with `REQUEST` unless a test overlays another `expiration`. The options become
 * attributes of the form element.
 */
const form = (id: number, name: string, fields: string, options = '') => ({
  ...{ id, name, label: name, extid: name, expiration: 'REQUEST', showatfinishdialog: true },
  formdata: `<form ${options}>${fields}</form>`,
});
/**
 * The given branch is both the branch and the recipient of the job. Status 20 is an open job, 40 a
 * finished one.
 */
const job = (id: number, recipient: number, stop = STOP.kezId) => ({
  ...{ id, label: `J${id}`, accountingnumber: `J${id}`, status: 20, tour: TOUR, tourstop: { id: stop } },
  ...{ branch: branch(recipient), recipientbranch: branch(recipient) },
});
/**
 * Stop 91 has the jobs 501 and 502 for branch 71 and 503 for branch 72; stop 92 has 504. Only 501
 * and 504 have an order item, 20 pieces each. It is a function because the form options are read
 * anew at each download.
 */
const day = () => ({
  dynforms: [
    form(
      FINISH,
      'Finish',
      '<field name="receiver" type="text" required="true"/><field name="refused" type="text" bindTo="#notdelivered"/>',
      finishOptions,
    ),
    form(NOTE, 'Note', '<field name="by" type="text" required="true"/>', `${SAVED_ONLY} ${noteOptions}`),
    form(
      GOODS,
      'Goods',
      `<field name="items" type="orderitemschecklist" fieldNames="amtord,amtdlv,posidx,checked" fieldTypes="label,amtdlv,hidden,checked"/>
       <field name="read" type="checkbox" required="${isTickRequired}"/>`,
      goodsOptions,
    ),
  ],
  branches: [branch(71), branch(72)],
  tours: [{ ...TOUR, status: 30, type: 200 }],
  tourStops: [
    { id: 91, label: 'S1', tour: TOUR, sjidlist: '501_502_503', branchidlist: '71_72' },
    { id: 92, label: 'S2', tour: TOUR, sjidlist: '504', branchidlist: '72' },
  ],
  orderitems: [501, 504].map((jobId, index) => ({
    id: 801 + index,
    label: 'Flour',
    servicejob: { id: jobId },
    tour: TOUR,
    posidx: '10',
    amtord: 20,
    material: { id: 41 },
  })),
  jobs: [job(501, 71), job(502, 71), job(503, 72), job(504, 72, NEXT_STOP.kezId)],
});

const entry = (id: number, targetRef = STOP.objRef): NonNullable<Menu['items']>[number] => ({
  kind: 'menuitem',
  action: { type: 'form', target: String(id), params: { targetRef } },
});
const MENU: Menu = { items: [entry(NOTE), entry(FINISH)], params: { deliveryfinishedid: String(FINISH) } };

/**
 * Keeps the parameters of `MENU`, so the last form remains `FINISH` whatever the items are.
 */
const menuOf = (...ids: number[]): Menu => ({ ...MENU, items: ids.map((id) => entry(id)) });

let backend: Backend;
let device: DayDevice;
let alerts: ShownAlerts;
let jobs: ServicejobsZivadOervice;
let forms: DynFormsZivadOervice;
let state: GeneralClientStateService;
/**
 * This and the next three take effect with the next download. A test that changes one therefore
 * calls `arrive` or synchronises again afterwards.
 */
let noteOptions: string;
let finishOptions: string;
let goodsOptions: string;
let isTickRequired: boolean;
/** What the office has changed of the day. */
let changes: Partial<Record<keyof ReturnType<typeof day> | 'cargoitems', object[]>>;
/** What the driver does with the form that opens. */
let fillIn: () => Promise<boolean>;
let outbox: Outbox;
const executeAction = vi.fn(async () => undefined);
const deleteDataFile = vi.fn(async () => undefined);

/**
 * Answers the download of the day itself and leaves all other requests to the stored outbox. A
 * list in `changes` replaces the whole list of that name, so a test has to give all records that
 * shall remain.
 */
class Outbox extends StoredOutbox {
  override async sendRemoteAction(action: RemoteAction, within?: DbTarget): Promise<unknown> {
    return action.endpoint === 'synctourjobswithbranches'
      ? { ...day(), ...changes }
      : super.sendRemoteAction(action, within);
  }
}

beforeAll(async () => {
  backend = await startBackend();
});
afterAll(() => backend.close());

/**
 * The services are taken anew and awaited one by one, because the helpers below read them
 * synchronously. The stop is selected again at the end, as forms are opened for the selected one.
 */
async function start(parameters: object = {}): Promise<void> {
  device.restart();
  TestBed.inject(CredentialsService).credentials$.next({ username: 'anna' });
  // Given parameters come last, so a test can override the two defaults.
  (await device.get(AppParameterZivadOervice)).appParameters$.next(
    new AppParameter({ 'kezmc.mode.jobsource': 4, 'kezmc.tour.btrip-generation': true, ...parameters }),
  );
  jobs = await device.get(ServicejobsZivadOervice);
  forms = await device.get(DynFormsZivadOervice);
  await device.get(BadgesZivadOervice);
  await device.get(BranchesZivadOervice);
  await device.get(TourZivadOervice);
  await device.get(TourStopsZivadOervice);
  state = await device.get(GeneralClientStateService);
  await state.setTourStopId(STOP);
}

/** A device with the stop, at which the driver has arrived. */
async function arrive(parameters: object = {}): Promise<void> {
  // A new device with its own storage; what an earlier `arrive` of the same test has entered is
  // not on it.
  device = new DayDevice(backend, [
    importProvidersFrom(PostProcessorModule),
    { provide: RemoteActionService, useValue: outbox },
    { provide: RemoteActionDaoService, useExisting: RemoteActionDbDaoService },
    { provide: DataTasksService, useValue: {} },
    { provide: AlertPresenter, useValue: alerts },
    { provide: ActionInterpreterService, useValue: { executeAction } },
    {
      provide: DynFormModalService,
      useValue: { open: () => fillIn() },
    },
    { provide: LoadingService, useValue: { hideDuring: (work: () => unknown) => work() } },
    {
      provide: FormScreenshot,
      useValue: { take: async () => 'formscreenshots/1.png', discard: async () => {} },
    },
    { provide: FileManagerService, useValue: { deleteDataFile } },
    {
      provide: ImageService,
      useValue: {
        getImageSources: () => undefined,
        getPhotoWithPromt: async () => ({ filePath: 'datafiles/1.jpg' }),
      },
    },
    {
      provide: LocationService,
      useValue: { getCurrentLocation: async () => undefined, lookAhead: () => () => {}, providerName: 'GPS' },
    },
  ]);
  // The services have to be there before the day is downloaded into them. The tour and the stop of
  // arrival come last; the departure is expected to clear that stop again.
  await start(parameters);
  await TestBed.inject(JobDownloadService).sync(APILevel.APILEVEL);
  await state.setTourId({ kezId: TOUR.id, objRef: 'kez/Tour' });
  await state.setCurrentTourBtripStop(STOP);
}

// Everything that `arrive` and the download read is set before the call at the end. The default
// driver completes the last form without a refusal.
beforeEach(async () => {
  alerts = new ShownAlerts();
  outbox = new Outbox();
  noteOptions = '';
  finishOptions = SAVED_ONLY;
  goodsOptions = '';
  isTickRequired = false;
  changes = {};
  fillIn = async () => {
    await enter(FINISH, { receiver: 'Meier' });
    return true;
  };
  await arrive();
});

function definitionOf(id: number): DynForm {
  const definition = forms.getDynFormById({ kezId: id, objRef: 'kez/DynForm' });
  // Fails with the number of the form, instead of somewhere inside a session that got no
  // definition.
  if (!definition) throw new Error(`The device has no form ${id}`);
  return definition;
}

async function open(id: number, targetRef = STOP.objRef) {
  const session = await TestBed.inject(FormSessions).open({ form: definitionOf(id), targetRef });
  session.startEditing();
  return session;
}

async function enter(id: number, values: object): Promise<void> {
  const session = await open(id);
  session.group.patch({ ...values });
  // With `true` the entry counts as complete, as after the save button of the form. `save()` alone
  // leaves a draft.
  await session.save(true);
}

/** By itself, as from the menu of the stop. */
async function submitFinish(values: object, targetRef = STOP.objRef): Promise<void> {
  const session = await open(FINISH, targetRef);
  session.group.patch({ ...values });
  await session.save();
  await session.submit();
}

/**
 * Collects the stop as the device knows it at this moment. After a new plan it has to be called
 * again, since an earlier result still holds the former jobs.
 */
function visit(stop = STOP): StopVisit {
  const tourStop = TestBed.inject(TourStopsZivadOervice).getTourStopById(stop);
  if (!tourStop) throw new Error('no stop');
  const stopJobs = jobs.getServiceJobsForTourStopId(stop);
  const tour = TestBed.inject(TourZivadOervice).getTourById(tourStop.tour?.id);
  // The branch of the visit is that of the first job; a stop without jobs has none.
  const [first] = stopJobs;
  return {
    ...{ tour, tourStop, jobs: stopJobs, menu: MENU },
    branch: TestBed.inject(BranchesZivadOervice).getBranchById(first?.leadingBranch?.id),
  };
}

/**
 * The default is evaluated at each call, so it sees the latest plan.
 */
const finish = (given = visit()) => TestBed.inject(DeliveryFinish).run(given);
const queued = () => TestBed.inject(RemoteActionDbDaoService).getRemoteActions();
const endpoints = async () => (await queued()).map(({ endpoint }) => endpoint);
/** The jobs of each delivery, and whether it was refused. */
const reportedEnds = async () =>
  (await queued())
    .filter(({ endpoint }) => endpoint === 'tourjobend')
    .map(({ data }) => [data?.['jobidstr'], data?.['notdelivered']]);
const statuses = () => jobs.getServiceJobsForTourStopId(STOP).map(({ status }) => status);
/**
 * Made for requests of forms; one without `options` makes it throw.
 */
const valuesOf = ({ data }: RemoteAction) =>
  (data?.['options'] as { rawData: { formdata: Record<string, unknown> } }).rawData.formdata;

const OPEN = [20, 20, 20];
const FINISHED = [40, 40, 40];

it('reports the forms, the jobs and the departure, in this order', async () => {
  await enter(NOTE, { by: 'Anna' });
  expect(await finish()).toBe(true);
  // Taken by position, so the names are right only if the order is, which the next line checks.
  const [note, last, end, leave] = await queued();
  expect(await endpoints()).toEqual(['dynform', 'dynform', 'tourjobend', 'stopleave']);
  expect([note?.data?.['dynformid'], last?.data?.['dynformid']]).toEqual([NOTE, FINISH]);
  expect(note?.data?.['image']).toBe('#file:formscreenshots/1.png');
  expect(end).toMatchObject({ longLabel: 'B71', data: { jobidstr: '501,502,503' } });
  // A delivery that was made leaves the member out instead of sending false.
  expect(end?.data).not.toHaveProperty('notdelivered');
  expect(leave?.data).toMatchObject({ tourkezid: 9, curLocBr: 71 });
  expect(statuses()).toEqual(FINISHED);
  expect(state.theState.value?.currentTourBtripStop).toBeUndefined();
  const stored = await forms.getAllDynFormDatasForObj(visit().tourStop);
  expect(stored.map(({ isFormFinished }) => isFormFinished)).toEqual([true, true]);
});

it('does not look through all that was ever submitted of its forms', async () => {
  const database = device.files.open('kez');
  // Records the SQL that runs during the end of the delivery, so that SQLite can be asked below
  // how it would read the table.
  const prepare = vi.spyOn(database, 'prepare');
  await finish();
  const statements = prepare.mock.calls.map(([sql]) => sql).filter((sql) => sql.includes('dynFormData'));
  prepare.mockRestore();
  const plans = statements.flatMap((sql) =>
    database
      .prepare(`EXPLAIN QUERY PLAN ${sql}`)
      .all()
      .map(({ detail }) => String(detail)),
  );
  // The blank after the name leaves out longer names that begin the same way.
  const reads = plans.filter((step) => step.includes('dynFormData '));
  // Without this the next check would also pass if no statement had been caught.
  expect(reads).not.toEqual([]);
  // SCAN reads a whole table or index, and a search by `formId` alone reads all that was ever
  // stored of a form. Both grow with the age of the device. A step through something named
  // "Unfinished" is allowed.
  expect(reads.filter((step) => /^SCAN|\(formId=\?\)/.test(step) && !step.includes('Unfinished'))).toEqual(
    [],
  );
});

it('says that a refused delivery was not made, and only of that one', async () => {
  fillIn = async () => {
    await enter(FINISH, { receiver: 'Meier', refused: 'Closed' });
    return true;
  };
  await finish();
  expect((await queued()).find(({ endpoint }) => endpoint === 'tourjobend')?.data?.['notdelivered']).toBe(
    true,
  );
  // The mark of the refusal is used up with its delivery; otherwise the next one would be reported
  // as refused too.
  expect(await jobs.getTourJobStatusEndNotDelivered()).toBe(false);
});

// The three jobs go to 71, 71 and 72. `recipientbranch` sends one form per job, `branch` one per
// different branch, and any other value none at all.
it.each([
  ['recipientbranch', [71, 71, 72]],
  ['branch', [71, 72]],
  ['nobody', []],
])('sends the forms once for each %s, and books them once', async (kind, expected) => {
  // Parameters are given at the start, so the device is set up again with them.
  await arrive({ [SPLIT]: true, [`${SPLIT}-branch`]: kind });
  let bookings = 0;
  const postProcessors = TestBed.inject(GeneralPostProcessorService);
  // Counts the calls and puts the count into the form. If each copy were booked on its own, the
  // second would carry a 2.
  vi.spyOn(postProcessors, 'handlePostProcessors').mockImplementation(async () => [
    { key: 'booking', value: ++bookings },
  ]);
  await finish();
  const actions = (await queued()).filter(({ endpoint }) => endpoint === 'dynform');
  expect(actions.map(({ data }) => [data?.['objId'], data?.['objRef']])).toEqual(
    expected.map((id) => [id, 'kez/Branch']),
  );
  expect(actions.map((action) => valuesOf(action)['booking'])).toEqual(expected.map(() => 1));
  expect(bookings).toBe(expected.length ? 1 : 0);
  expect(statuses()).toEqual(FINISHED);
});

it('asks for the forms that are missing', async () => {
  // Calls all forms incomplete. The message still names just "Note", because the last form is not
  // asked for in advance.
  vi.spyOn(forms, 'isFormNotRequiredOrValid').mockResolvedValue(false);
  fillIn = () => Promise.reject(new Error('must not open'));
  expect(await finish()).toBe(false);
  expect(alerts.last.message).toMatch(/abgeschlossen: Note$/);
  await alerts.tap('Note öffnen');
  expect(executeAction).toHaveBeenCalledWith({
    type: 'form',
    target: String(NOTE),
    params: { targetRef: STOP.objRef },
  });
});

// The second case drops the parameters of the menu, and with them the number of the last form.
it.each<[string, () => Promise<boolean>]>([
  ['the driver cancels', () => finish()],
  ['the server names no form', () => finish({ ...visit(), menu: { items: MENU.items ?? [] } })],
])('changes nothing when %s', async (_, run) => {
  fillIn = async () => false;
  expect(await run()).toBe(false);
  expect([await endpoints(), statuses()]).toEqual([[], OPEN]);
});

// The complete end needs four requests: two forms, the jobs and the departure. Room for 0 to 3
// makes it fail once at each of them.
it.each([0, 1, 2, 3])('leaves nothing behind when the outbox takes only %i requests', async (amount) => {
  await enter(NOTE, { by: 'Anna' });
  fillIn = async () => {
    // Refused, so that the mark of the refusal has to be taken back as well.
    await enter(FINISH, { receiver: 'Meier', refused: 'Closed' });
    return true;
  };
  outbox.room = amount;
  expect(await finish()).toBe(false);
  expect(alerts.last).toMatchObject({ message: 'disk full' });
  // Run before and after a restart: the first run sees what the services hold in memory, the
  // second what was really stored.
  const expectOpen = async () => {
    expect([await endpoints(), statuses()]).toEqual([[], OPEN]);
    expect(state.theState.value?.currentTourBtripStop).toEqual(STOP);
    expect(await jobs.getTourJobStatusEndNotDelivered()).toBe(false);
    expect((await open(NOTE)).group.valueAt('by')).toBe('Anna');
  };
  await expectOpen();
  await start();
  await expectOpen();
  outbox.room = Infinity;
  expect(await finish()).toBe(true);
  // After the failure nothing was lost or queued twice, so a repeated end brings exactly the four
  // requests.
  expect(await endpoints()).toHaveLength(4);
});

it('sends a form at once that must not wait, and ends nothing when that fails', async () => {
  // Such a form may not wait in the queue. It is sent first, and the delivery depends on its
  // success.
  noteOptions = 'notCachable="true"';
  await arrive();
  await enter(NOTE, { by: 'Anna' });
  outbox.room = 0;
  expect(await finish()).toBe(false);
  expect([await endpoints(), statuses()]).toEqual([[], OPEN]);
  outbox.room = Infinity;
  expect(await finish()).toBe(true);
  // The failed attempt is not counted, and the note does not appear in the queue below either.
  expect(outbox.sentAtOnce.map(({ data }) => data?.['dynformid'])).toEqual([NOTE]);
  expect(await endpoints()).toEqual(['dynform', 'tourjobend', 'stopleave']);
});

it('asks for a last form that sends itself only once, though the app ends before the delivery is reported', async () => {
  finishOptions = '';
  await arrive();
  await enter(NOTE, { by: 'Anna' });
  fillIn = async () => {
    const session = await open(FINISH);
    session.group.patch({ receiver: 'Meier' });
    await session.save();
    await session.submit();
    // The form has gone out before the outbox is full, so just the report of the delivery fails.
    outbox.room = 0;
    return true;
  };
  expect(await finish()).toBe(false);
  await start();
  outbox.room = Infinity;
  fillIn = () => Promise.reject(new Error('must not open'));
  expect(await finish()).toBe(true);
  // The first form is the driver's own submission. The end of the delivery then sends the note and
  // the last form once more, with the values that were entered, without opening it again.
  expect(await endpoints()).toEqual(['dynform', 'dynform', 'dynform', 'tourjobend', 'stopleave']);
  expect((await queued()).slice(0, 3).map(valuesOf)).toMatchObject([
    { receiver: 'Meier' },
    { by: 'Anna' },
    { receiver: 'Meier' },
  ]);
  await expect(finish()).resolves.toBe(false);
});

describe('a last form that sends itself, of a delivery that is not reported', () => {
  const fillInFor = (values: object) => async () => {
    const session = await open(FINISH);
    session.group.patch({ ...values });
    await session.save();
    await session.submit();
    return true;
  };
  // Each test starts with a last form that was sent and says "Closed", a delivery that was not
  // reported, and a restarted app whose outbox takes requests again.
  beforeEach(async () => {
    finishOptions = '';
    await arrive();
    fillIn = async () => {
      await fillInFor({ receiver: 'Meier', refused: 'Closed' })();
      outbox.room = 0;
      return true;
    };
    expect(await finish()).toBe(false);
    await start();
    outbox.room = Infinity;
  });

  it('says nothing about the next stop, though the driver goes there first', async () => {
    // The driver leaves the failed delivery behind and ends the next one first. The waiting
    // refusal must not go with that one, but has to be there when the first stop is ended later.
    await state.setTourStopId(NEXT_STOP);
    fillIn = fillInFor({ receiver: 'Weber' });
    expect(await finish(visit(NEXT_STOP))).toBe(true);
    await state.setTourStopId(STOP);
    fillIn = () => Promise.reject(new Error('must not open'));
    expect(await finish()).toBe(true);
    expect(await reportedEnds()).toEqual([
      ['504', undefined],
      ['501,502,503', true],
    ]);
  });

  it('is asked for again on the next day', async () => {
    // `Date.now` gives one fixed moment a day ahead. That is beyond the twelve hours that
    // `DeliveryEnds` takes for the longest visit, so the form sent before no longer counts.
    vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 24 * 60 * 60 * 1000);
    fillIn = fillInFor({ receiver: 'Weber' });
    expect(await finish()).toBe(true);
    vi.mocked(Date.now).mockRestore();
    const sent = (await queued()).filter(({ endpoint }) => endpoint === 'dynform').map(valuesOf);
    expect(sent.at(-1)).toMatchObject({ receiver: 'Weber' });
    // With the old form its refusal is gone too.
    expect(await reportedEnds()).toEqual([['501,502,503', undefined]]);
  });
});

describe('a last form that the driver submits from the menu of the stop', () => {
  /** With goods: a further form would report them again. */
  const lastOf = (...items: Menu['items'] & {}): Menu => ({
    items,
    params: { deliveryfinishedid: String(GOODS) },
  });
  // The first amount of each form that was sent, in the order of sending.
  const amounts = async () =>
    (await queued())
      .filter(({ endpoint }) => endpoint === 'dynform')
      .map((action) => valuesOf(action)['items'])
      .map((items) => (items as { orderitems: { amtdlv: number }[] }[])[0]?.orderitems[0]?.amtdlv);
  async function expire(expiration: string): Promise<void> {
    // A new definition needs a new download, hence the `arrive` that follows.
    changes.dynforms = day().dynforms.map((each) => ({ ...each, expiration }));
    await arrive();
  }

  // Leaves a draft and hands back its session, so that the caller decides whether to submit it.
  async function deliver(amtdlv: number) {
    const session = await open(GOODS);
    session.group.get('items.0.orderitems.0')?.patch({ amtdlv });
    await session.save();
    return session;
  }

  beforeEach(() => {
    finishOptions = '';
    // Opening the last form again makes the end fail, and with it the test.
    fillIn = () => Promise.reject(new Error('must not open'));
  });

  it.each(['REQUEST', 'DAY', 'WEEK', 'JOB'])('is not asked for again (%s)', async (expiration) => {
    await expire(expiration);
    await (await deliver(18)).submit();
    // Under `REQUEST` a form that was submitted is followed by a fresh draft. One that was only
    // looked at must not take the place of the submitted one.
    await start();
    // The driver looks at it once more.
    if (expiration === 'REQUEST') await (await open(GOODS)).save();
    expect(await finish({ ...visit(), menu: lastOf(entry(GOODS)) })).toBe(true);
    // The form goes out twice, by itself and with the delivery. The order item on the device
    // nevertheless counts 18 and not 36.
    expect(await amounts()).toEqual([18, 18]);
    const { orderItems$ } = await device.get(OrderItemsZivadOervice);
    expect(orderItems$.value.find(({ id }) => id.kezId === 801)?.amtdlv).toBe(18);
    expect(statuses()).toEqual(FINISHED);
  });

  // A day later forms of `REQUEST` and `DAY` have expired, while one of `JOB` stays current.
  it.each([
    ['REQUEST', true],
    ['DAY', true],
    ['JOB', false],
  ])('is asked for again on the next day, unless it stays current (%s)', async (expiration, isAskedFor) => {
    await expire(expiration);
    await (await deliver(18)).submit();
    vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 24 * 60 * 60 * 1000);
    // Cancels, so the end succeeds only where the form is not opened at all.
    const opened = vi.fn(async () => false);
    fillIn = opened;
    expect(await finish({ ...visit(), menu: lastOf() })).toBe(!isAskedFor);
    vi.mocked(Date.now).mockRestore();
    expect(opened).toHaveBeenCalledTimes(isAskedFor ? 1 : 0);
    // The menu has no items, so the delivery sends no copy and just the driver's own submission is
    // there.
    expect(await amounts()).toEqual([18]);
  });

  it('is asked for again when the driver has begun a further one', async () => {
    await (await deliver(18)).submit();
    // A draft with an entry is newer than the submitted form. The delivery may not end with the 18
    // while the 2 wait unsent.
    await deliver(2);
    fillIn = async () => {
      await (await open(GOODS)).submit();
      return true;
    };
    expect(await finish({ ...visit(), menu: lastOf() })).toBe(true);
    expect(await amounts()).toEqual([18, 2]);
  });

  it.each([
    ['in the menu', MENU],
    ['elsewhere', { ...MENU, items: [] }],
  ])('refuses the delivery of its own stop alone, where it is %s', async (_, menu) => {
    // Downloads the day again, now with the last form that sends itself.
    await arrive();
    await submitFinish({ receiver: 'Meier', refused: 'Closed' });
    await start();
    await state.setTourStopId(NEXT_STOP);
    fillIn = async () => true;
    // The next stop ends in between, with no last form of its own, and must be reported without
    // the refusal.
    expect(await finish({ ...visit(NEXT_STOP), menu: { ...MENU, items: [] } })).toBe(true);
    await state.setTourStopId(STOP);
    fillIn = () => Promise.reject(new Error('must not open'));
    expect(await finish({ ...visit(), menu })).toBe(true);
    expect(await reportedEnds()).toEqual([
      ['504', undefined],
      ['501,502,503', true],
    ]);
  });

  it('refuses the next delivery that ends, where it was filled in at no stop', async () => {
    await arrive();
    // With no stop selected, the form about the tour cannot be assigned to one. Its refusal then
    // counts for the first delivery that ends, and is used up by it.
    await state.setTourStopId(undefined);
    await submitFinish({ refused: 'Closed' }, 'kez/Tour');
    await state.setTourStopId(NEXT_STOP);
    fillIn = async () => true;
    for (const stop of [NEXT_STOP, STOP]) await finish({ ...visit(stop), menu: { ...MENU, items: [] } });
    expect(await reportedEnds()).toEqual([
      ['504', true],
      ['501,502,503', undefined],
    ]);
  });

  it('refuses the delivery also when the same form about another job of the stop does not', async () => {
    await arrive();
    // The keys are whole numbers and come in ascending order: the refusal for 501 is submitted
    // first, then the form for 502 without one. The later form is about another job and must not
    // cancel the refusal.
    for (const [kezId, refused] of Object.entries({ 501: 'Closed', 502: '' })) {
      await state.setServicejobId({ kezId: Number(kezId), objRef: 'kez/ServiceJob' });
      await submitFinish({ receiver: 'Meier', refused }, 'kez/ServiceJob');
    }
    fillIn = async () => true;
    expect(await finish({ ...visit(), menu: { ...MENU, items: [] } })).toBe(true);
    expect(await reportedEnds()).toEqual([['501,502,503', true]]);
  });

  it('refuses nothing once the driver has submitted another one', async () => {
    await arrive();
    // Here both forms are about the same stop, so the later one replaces the earlier.
    for (const refused of ['Closed', '']) await submitFinish({ receiver: 'Meier', refused });
    expect(await finish()).toBe(true);
    expect(await reportedEnds()).toEqual([['501,502,503', undefined]]);
  });
});

describe('with goods', () => {
  // Pairs the number of the form with its first amount, which is undefined for forms without
  // goods.
  const sentForms = async () =>
    (await queued())
      .filter(({ endpoint }) => endpoint === 'dynform')
      .map((action) => [action.data?.['dynformid'], amountIn(valuesOf(action))]);
  const amountIn = ({ items }: Record<string, unknown>) =>
    (items as { orderitems: { amtdlv: number }[] }[] | undefined)?.[0]?.orderitems[0]?.amtdlv;
  const deliveredAmount = () => TestBed.inject(OrderItemsZivadOervice).orderItems$.value[0]?.amtdlv;

  const fillInGoods = async (amtdlv: number) => {
    const session = await open(GOODS);
    session.group.patch({ read: true });
    session.group.get('items.0.orderitems.0')?.patch({ amtdlv });
    // Complete only if the form is to be sent with the delivery; otherwise a draft that the caller
    // may submit.
    await session.save(goodsOptions === SAVED_ONLY);
    return session;
  };

  it('counts a delivery note once that was submitted at this visit, and asks for one at the next', async () => {
    // The required tick keeps an untouched form incomplete, so it shows whether the device asks
    // for a new one.
    isTickRequired = true;
    await arrive();
    const menu = menuOf(GOODS, FINISH);
    await (await fillInGoods(18)).submit();
    // The driver looks at it once more.
    await (await open(GOODS)).save();
    expect(await finish({ ...visit(), menu })).toBe(true);
    expect(await sentForms()).toEqual([
      [GOODS, 18],
      [FINISH, undefined],
    ]);
    expect(deliveredAmount()).toBe(18);
    // The submitted note belonged to the delivery that has just ended, so at the next one it is
    // missing again.
    expect(await finish({ ...visit(), menu })).toBe(false);
    expect(alerts.last.message).toMatch(/Goods$/);
  });

  it('asks at each stop for a form about the customer or the tour', async () => {
    isTickRequired = true;
    await arrive();
    // A form about the tour is the same object at both stops. Still, one that was submitted at the
    // first stop must not satisfy the second.
    const menu = { ...MENU, items: [entry(GOODS, 'kez/Tour'), entry(FINISH)] };
    const session = await open(GOODS, 'kez/Tour');
    session.group.patch({ read: true });
    await session.submit();
    expect(await finish({ ...visit(), menu })).toBe(true);
    expect((await sentForms()).map(([id]) => id)).toEqual([GOODS, FINISH]);

    await state.setTourStopId(NEXT_STOP);
    expect(await finish({ ...visit(NEXT_STOP), menu })).toBe(false);
    expect(alerts.last.message).toMatch(/Goods$/);
  });

  it('sends what was entered since into a further one', async () => {
    await (await fillInGoods(18)).submit();
    await fillInGoods(2);
    // Opening and saving once more without a change must not lose the 2 that were entered.
    await (await open(GOODS)).save();
    expect(await finish({ ...visit(), menu: menuOf(GOODS, FINISH) })).toBe(true);
    expect(await sentForms()).toEqual([
      [GOODS, 18],
      [GOODS, 2],
      [FINISH, undefined],
    ]);
  });

  // The goods are handed over with the delivery, so a refusal has to be known before they are
  // sent, whichever way the last form takes.
  it.each([
    ['that is sent with the delivery', SAVED_ONLY, true],
    ['that sends itself', '', true],
    ['that sends itself and is not in the menu', '', false],
  ])('hands nothing over that is refused in a last form %s', async (_, options, isInMenu) => {
    finishOptions = options;
    goodsOptions = SAVED_ONLY;
    const menu = isInMenu ? menuOf(GOODS, FINISH) : menuOf(GOODS);
    fillIn = async () => {
      const session = await open(FINISH);
      session.group.patch({ receiver: 'Meier', refused: 'Closed' });
      await session.save(true);
      // Without the option the form sends itself, and the refusal is known from a submitted form
      // instead of a saved one.
      if (!options) await session.submit();
      return true;
    };
    await arrive();
    expect(await finish({ ...visit(), menu })).toBe(true);
    const end = (await queued()).find(({ endpoint }) => endpoint === 'tourjobend');
    expect(end?.data?.['notdelivered']).toBe(true);
    expect((await sentForms()).filter(([id]) => id === GOODS)).toEqual([]);
    // The amounts of the order items on the device stay untouched too.
    expect(deliveredAmount()).toBeUndefined();
  });

  // Two drafts meet a refusal. The one with goods is dropped, as nothing was delivered; the other
  // has a text that the driver would have to type again, so it stays on the device unsent.
  it('keeps of a refused delivery what was typed into a form without goods', async () => {
    const damage = await open(NOTE);
    damage.group.patch({ by: 'Scratched door' });
    await damage.save();
    await fillInGoods(3);
    await enter(FINISH, { receiver: 'Meier', refused: 'Closed' });
    fillIn = async () => true;
    expect(await finish({ ...visit(), menu: menuOf(NOTE, GOODS, FINISH) })).toBe(true);
    expect((await sentForms()).map(([id]) => id)).toEqual([FINISH]);
    expect((await open(NOTE)).group.valueAt('by')).toBe('Scratched door');
    expect(await forms.getNotFinishedDynFormDataFor(definitionOf(GOODS), STOP.objRef)).toEqual([]);
  });

  it('sends of a refused delivery what the driver saved', async () => {
    goodsOptions = SAVED_ONLY;
    await arrive();
    // Saved as complete, unlike the draft in the test before. The driver has said that 3 pieces
    // were handed over, so they are reported although the rest is refused.
    await fillInGoods(3);
    await enter(FINISH, { receiver: 'Meier', refused: 'Rest is broken' });
    fillIn = async () => true;
    expect(await finish({ ...visit(), menu: menuOf(GOODS, FINISH) })).toBe(true);
    expect(await sentForms()).toEqual([
      [GOODS, 3],
      [FINISH, undefined],
    ]);
  });
});

describe('a stop that the office changes', () => {
  const menu = menuOf(GOODS, FINISH);
  // Reads the stop at each call, so it ends the delivery with the jobs of the latest plan.
  const complete = (stop = STOP) => finish({ ...visit(stop), menu });

  /** Each job has four pieces and a pallet. */
  async function plan(stops: Record<number, number[]>): Promise<void> {
    // `{ 91: [501], 92: [504] }` gives two stops with one job each. A stop that is not named is
    // gone from the day, as the lists replace the former ones.
    const planned = Object.entries(stops).flatMap(([stop, ids]) =>
      ids.map((id) => job(id, 71, Number(stop))),
    );
    // Goods get the number of their job plus 300: the item of job 501 is 801.
    const ofJob = (id: number) => ({ id: id + 300, label: 'Goods', servicejob: { id }, tour: TOUR });
    Object.assign(changes, {
      jobs: planned,
      tourStops: Object.entries(stops).map(([id, ids]) => ({
        ...{ id: Number(id), label: id, tour: TOUR, sjidlist: ids.join('_'), branchidlist: '71' },
      })),
      orderitems: planned.map(({ id }) => ({
        ...ofJob(id),
        posidx: String(id),
        amtord: 4,
        material: { id: 41 },
      })),
      cargoitems: planned.map(({ id }) => ({
        ...ofJob(id),
        extid: 'PAL',
        amtdlv: 1,
        amtopen: 0,
        cargoitemtype: { id: 5, label: 'Pallet' },
      })),
    });
    // A load carrier of the tour that belongs to no job.
    const onBoard = { id: 700, label: 'Box', tour: TOUR, extid: 'BOX', amtopen: 9 };
    changes.cargoitems?.push({ ...onBoard, cargoitemtype: { id: 6, label: 'Box' } });
    await TestBed.inject(JobDownloadService).sync(APILevel.APILEVEL);
  }

  async function redefine(members: object): Promise<void> {
    // Overlays the given members on the goods form and leaves the other forms as they are.
    changes.dynforms = day().dynforms.map((each) => (each.id === GOODS ? { ...each, ...members } : each));
    await TestBed.inject(JobDownloadService).sync(APILevel.APILEVEL);
  }

  /** For the first job of the note. */
  async function note(amtdlv: number) {
    const session = await open(GOODS);
    // The other jobs keep the four pieces that were ordered, which is where the many 4s in the
    // expected notes come from.
    session.group.get('items.0.orderitems.0')?.patch({ amtdlv, checked: true });
    await session.save(true);
    return session;
  }

  // Maps each job of a note to the amount of its first item, such as `{ 501: 1, 502: 4 }`. A note
  // without jobs gives an empty object.
  const amountsIn = ({ items }: Record<string, unknown>) =>
    Object.fromEntries(
      (items as { sjobid: number; orderitems: { amtdlv: number }[] }[]).map(({ sjobid, orderitems }) => [
        sjobid,
        orderitems[0]?.amtdlv,
      ]),
    );
  const sent = async (id: number) =>
    (await queued()).filter(({ data }) => data?.['dynformid'] === id).map(valuesOf);
  const notes = async () => (await sent(GOODS)).map(amountsIn);
  // The job lists of the reported deliveries; requests without one add nothing.
  const ends = async () => (await queued()).flatMap(({ data }) => data?.['jobidstr'] ?? []);
  const badges = () => TestBed.inject(BadgesZivadOervice).badges$.value;

  // Some tests move the clock, which has to be undone even when they fail.
  afterEach(() => vi.useRealTimers());

  describe('after a note was only looked at', () => {
    const look = async () => (await open(GOODS)).save();
    // Overlays the members on all records of the list and downloads the day again.
    const change = async (name: 'orderitems' | 'cargoitems' | 'jobs', members: object) => {
      changes[name] = changes[name]?.map((record) => ({ ...record, ...members }));
      await TestBed.inject(JobDownloadService).sync(APILevel.APILEVEL);
    };

    beforeEach(async () => {
      await plan({ 91: [501] });
      await look();
    });

    // A draft without entries follows the order. The 0 is there because it must not be mistaken
    // for an absent amount, which would leave the old 4.
    it.each([2, 0])('delivers what is ordered by then: %i', async (amtord) => {
      await change('orderitems', { amtord });
      await start();
      await look();
      await complete();
      expect(await notes()).toEqual([{ 501: amtord }]);
    });

    it('keeps the draft of an earlier version, which may hold what was entered', async () => {
      const database = device.files.open('kez');
      // NULL stands for a draft of which nobody recorded whether something was entered. It is
      // treated as if there were entries, so the 4 stay although 2 are ordered by now.
      database.exec('UPDATE dynFormData SET haschanges = NULL');
      await change('orderitems', { amtord: 2 });
      await look();
      expect(database.prepare('SELECT haschanges FROM dynFormData').all()).toEqual([{ haschanges: null }]);
      await complete();
      expect(await notes()).toEqual([{ 501: 4 }]);
    });

    // Gives another form a goods list whose default comes from the goods form, so that the
    // customer signs the amounts of the note there.
    const showGoodsIn = async (id: number, options: string) => {
      const shown = `<field name="items" type="orderitemschecklist" defValue="#form.Goods.items"
        fieldNames="amtord,amtdlv" fieldTypes="label,amtdlv"/><field name="by" type="text"/>`;
      const showing = form(id, 'Signed', shown, options);
      changes.dynforms = day().dynforms.map((each) => (each.id === id ? showing : each));
      // Changes no order; the call is there for the download that brings the new definition.
      await change('orderitems', {});
    };

    it('delivers what is ordered by then with a note that nobody has opened, after an end that was cancelled', async () => {
      await plan({ 91: [501], 92: [504] });
      await showGoodsIn(FINISH, SAVED_ONLY);
      await state.setTourStopId(NEXT_STOP);
      // The last form shows the goods and thereby needs the note, which nobody has opened. After
      // the cancelled end neither may hold on to the 4 pieces of that moment.
      fillIn = async () => {
        const session = await open(FINISH);
        session.group.patch({ by: 'Meier' });
        await session.save();
        return false;
      };
      await complete(NEXT_STOP);
      await change('orderitems', { amtord: 1 });
      fillIn = async () => true;
      await complete(NEXT_STOP);
      expect(await notes()).toEqual([{ 504: 1 }]);
    });

    it('keeps what was signed in a form above the open note', async () => {
      await showGoodsIn(NOTE, '');
      // The note is open underneath while the other form shows its amounts and is submitted.
      // Saving the note afterwards without a change must not free it to follow the order again,
      // since the 4 have been signed.
      const below = await open(GOODS);
      const above = await open(NOTE);
      await above.save();
      await above.submit();
      await below.save();
      await change('orderitems', { amtord: 1 });
      await complete();
      expect(await notes()).toEqual([{ 501: 4 }]);
    });

    it.each<[string, number, string]>([
      ['the last form, over the delivery', FINISH, SAVED_ONLY],
      ['the last form, from the menu of the stop', FINISH, ''],
      ['another form that is submitted', NOTE, ''],
      ['another form that is saved', NOTE, SAVED_ONLY],
    ])('delivers what the customer signs in %s', async (_, id, options) => {
      await showGoodsIn(id, options);
      await change('orderitems', { amtord: 2 });
      const sign = async () => {
        const session = await open(id);
        // The order changes while the form is open. The customer still sees and signs 2, so the
        // note has to say 2 as well and not the 1 of the latest order.
        await change('orderitems', { amtord: 1 });
        session.group.patch({ by: 'Meier' });
        await session.save(options === SAVED_ONLY);
        if (!options) await session.submit();
        return true;
      };
      // A last form that is saved only opens during the end of the delivery. In the other cases it
      // is signed before.
      if (id === FINISH && options) fillIn = sign;
      else await sign();
      expect(await finish({ ...visit(), menu: menuOf(GOODS, NOTE, FINISH) })).toBe(true);
      const [signed = {}] = await sent(id);
      expect([amountsIn(signed), await notes()]).toEqual([{ 501: 2 }, [{ 501: 2 }]]);
    });
  });

  // The second column is the new plan, the third the amounts of the note after it. The 1 that was
  // entered for job 501 stays, a job that joins starts with the ordered 4, and one that leaves
  // takes its goods along.
  it.each<[string, Record<number, number[]>, object]>([
    ['a job joins', { 91: [501, 502, 505], 92: [504] }, { 501: 1, 502: 4, 505: 4 }],
    ['a job leaves', { 91: [501], 92: [502, 504] }, { 501: 1 }],
    ['one joins and one leaves', { 91: [504, 501], 92: [502] }, { 501: 1, 504: 4 }],
    ['the jobs get another order', { 91: [502, 501], 92: [504] }, { 501: 1, 502: 4 }],
    ['two stops exchange their jobs', { 91: [504], 92: [501, 502] }, { 504: 4 }],
  ])('keeps its forms and badges, which no other stop gets, when %s', async (_, stops, amounts) => {
    await plan({ 91: [501, 502], 92: [504] });
    await note(1);
    await enter(NOTE, { by: 'Anna' });
    await plan(stops);
    await start();
    // The key comes from the present jobs, so the badges have to move to it when the plan changes.
    const key = visit().tourStop.getDynFormDataKey();
    expect(badges().orderitemcheckliststate).toEqual({ [key]: 'STARTED' });
    const counted = { [`${NOTE};${STOP.objRef};${key}`]: 1, [`${GOODS};${STOP.objRef};${key}`]: 1 };
    expect(badges().multiinstanceamount).toEqual(counted);
    // Saving the same form again must not count it as a second one.
    await enter(NOTE, {});
    expect(badges().multiinstanceamount).toEqual(counted);
    expect(await forms.getAllDynFormDatasForObj(visit(NEXT_STOP).tourStop)).toEqual([]);
    expect(await finish({ ...visit(), menu: menuOf(NOTE, GOODS, FINISH) })).toBe(true);
    expect([await notes(), await sent(NOTE)]).toMatchObject([[amounts], [{ by: 'Anna' }]]);
    // `toMatchObject` accepts further members, so the jobs are compared separately: one that has
    // left may not linger in the note.
    expect(Object.keys((await notes())[0] ?? {})).toEqual(Object.keys(amounts));
  });

  it('hands its forms on to a stop that takes its place, and has them again when it is back', async () => {
    await plan({ 91: [501] });
    await note(1);
    await plan({ 92: [501] });
    expect(badges()).toMatchObject({
      orderitemcheckliststate: { 501: 'FINISHED' },
      multiinstanceamount: { [`${GOODS};${STOP.objRef};501`]: 1 },
    });
    // The new stop has the same job as the one that vanished and therefore gets its form and
    // badges.
    expect(await forms.getAllDynFormDatasForObj(visit(NEXT_STOP).tourStop)).toHaveLength(1);
    await plan({ 91: [501, 505] });
    await complete();
    expect(await notes()).toEqual([{ 501: 1, 505: 4 }]);
  });

  // Stop 92 gets the note of stop 91 if 91 is gone and 92 first appears with just the jobs that 91
  // had last. In the last three cases this does not hold, and the note starts with the ordered 4.
  // Jobs that join after the handover do no harm.
  it.each<[string, Record<number, number[]>[], object]>([
    ['at once', [{ 92: [501] }], { 501: 1 }],
    ['after a download without either', [{ 93: [504] }, { 92: [501] }], { 501: 1 }],
    ['after a job has joined', [{ 91: [501, 505] }, { 92: [501, 505] }], { 501: 1, 505: 4 }],
    ['before a job joins', [{ 92: [501] }, { 92: [501, 505] }], { 501: 1, 505: 4 }],
    ['with another job', [{ 92: [501, 505] }], { 501: 4, 505: 4 }],
    ['with the jobs that it had once', [{ 91: [501, 505] }, { 92: [501] }], { 501: 4 }],
    ['while it is still there', [{ 91: [501], 92: [501] }], { 501: 4 }],
  ])('is planned anew %s: %j', async (_, plans, amounts) => {
    await plan({ 91: [501] });
    await note(1);
    for (const stops of plans) await plan(stops);
    await state.setTourStopId(NEXT_STOP);
    expect(await complete(NEXT_STOP)).toBe(true);
    expect(await notes()).toEqual([amounts]);
  });

  it('has the forms that belong to no stop, since it was missing when the database was upgraded', async () => {
    await plan({ 91: [501], 92: [] });
    await note(1);
    const db = await TestBed.inject(DbPersistenceService).getKezDb();
    // Removes stop and jobs from the stored forms, like those of an upgrade that could not find
    // their stop. The selected stop can still use them, but they are not listed for another one.
    await db.run({ statement: 'UPDATE dynFormData SET stopid = NULL, jobids = NULL' });
    expect(await forms.getAllDynFormDatasForObj(visit(NEXT_STOP).tourStop)).toEqual([]);
    await (await open(GOODS)).submit();
    expect(await forms.isFormFinished(definitionOf(GOODS), STOP.objRef)).toBe(true);
    await complete();
    expect(await notes()).toEqual([{ 501: 1 }]);
  });

  it.each(['REQUEST', 'DAY', 'WEEK', 'JOB'])(
    'is planned anew after a note of expiration %s was submitted, which is not asked for again',
    async (expiration) => {
      await plan({ 91: [501] });
      await redefine({ expiration });
      await (await note(3)).submit();
      await plan({ 92: [501] });
      await state.setTourStopId(NEXT_STOP);
      expect(await forms.isFormFinished(definitionOf(GOODS), STOP.objRef)).toBe(true);
      await complete(NEXT_STOP);
      // How often the note is sent depends on its expiration; the amount must be 3 each time.
      expect(new Set((await notes()).map((amounts) => amounts[501]))).toEqual(new Set([3]));
    },
  );

  it.each(['REQUEST', 'DAY', 'WEEK', 'JOB'])(
    'is planned anew for another day, with goods of its own, after a note of expiration %s was submitted',
    async (expiration) => {
      await plan({ 91: [501] });
      await redefine({ expiration });
      await (await note(0)).submit();
      // Replaces the date alone, so that timers go on running while the test waits for the
      // database.
      vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 86_400_000 });
      for (const stops of [{ 92: [501] }, { 92: [501, 505] }]) await plan(stops);
      await state.setTourStopId(NEXT_STOP);
      expect(await forms.isFormFinished(definitionOf(GOODS), STOP.objRef)).toBe(false);
      expect(await complete(NEXT_STOP)).toBe(true);
      // The 0 was sent on the day before. The new day begins with what is ordered and does not
      // repeat the 0 for job 501.
      expect(await notes()).toEqual([{ 501: 0 }, { 501: 4, 505: 4 }]);
    },
  );

  it('is planned anew after its last form was submitted, which is not asked for again when a job leaves', async () => {
    finishOptions = '';
    await plan({ 91: [501, 502] });
    await submitFinish({ receiver: 'Meier' });
    // First the new stop takes over the form with both jobs, then one of them leaves. The form was
    // signed for both, so it still covers the one that remains.
    for (const jobIds of [[501, 502], [501]]) await plan({ 92: jobIds });
    await state.setTourStopId(NEXT_STOP);
    fillIn = () => Promise.reject(new Error('must not open'));
    expect([await complete(NEXT_STOP), await ends()]).toEqual([true, ['501']]);
  });

  // The last column is the receiver in the last form at the second attempt. `REQUEST` asks for a
  // new one, signed by Weber; under `DAY` Meier's form stays current. Its refusal belongs to the
  // delivery that has ended and must not reach the second.
  it.each<[string, string, Record<number, number[]>[], string]>([
    ['REQUEST', '', [{ 92: [501, 505] }], 'Weber'],
    ['REQUEST', SAVED_ONLY, [{ 92: [501, 505] }], 'Weber'],
    ['REQUEST', '', [{ 91: [505, 501] }, { 92: [505, 501] }], 'Weber'],
    ['DAY', '', [{ 91: [501, 505] }], 'Meier'],
  ])(
    'is delivered later on the day of a refusal, after a last form of expiration %s (%s, planned as %j)',
    async (expiration, options, plans, receiver) => {
      finishOptions = options;
      changes.dynforms = day().dynforms.map((each) => (each.id === FINISH ? { ...each, expiration } : each));
      const sign = (values: object) => async () => {
        await enter(FINISH, values);
        if (!options) await (await open(FINISH)).submit();
        return true;
      };
      await plan({ 91: [501, 505] });
      fillIn = sign({ receiver: 'Meier', refused: 'Closed' });
      await complete();
      for (const stops of plans) await plan(stops);
      // The stop to go to is the first one of the latest plan, either a new one or the same again.
      const stop = { ...STOP, kezId: Number(Object.keys(plans.at(-1) ?? {})[0]) };
      await state.setTourStopId(stop);
      fillIn = sign({ receiver: 'Weber' });
      expect(await complete(stop)).toBe(true);
      expect((await reportedEnds()).map(([, isRefused]) => isRefused)).toEqual([true, undefined]);
      expect([await notes(), (await sent(FINISH)).at(-1)]).toMatchObject([
        [{ 501: 4, 505: 4 }],
        { receiver },
      ]);
    },
  );

  it('keeps for itself what was entered there, though the one whose place it took comes back', async () => {
    await plan({ 91: [501] });
    await note(1);
    await plan({ 92: [501] });
    await state.setTourStopId(NEXT_STOP);
    // Stop 92 has taken over the note and then changed it. From then on the note is its own, and
    // stop 91 comes back with nothing.
    await note(2);
    await plan({ 91: [501], 92: [501] });
    const amounts = async (stop: typeof STOP) =>
      (await forms.getAllDynFormDatasForObj(visit(stop).tourStop)).map(({ formData = {} }) =>
        amountsIn(formData),
      );
    expect([await amounts(STOP), await amounts(NEXT_STOP)]).toEqual([[], [{ 501: 2 }]]);
  });

  it('keeps what is entered into a form that is open meanwhile', async () => {
    await plan({ 91: [501] });
    const session = await note(2);
    expect(badges().orderitemcheckliststate).toEqual({ 501: 'FINISHED' });
    // The download comes while the session is open. What is saved afterwards has to land in the
    // note of the changed stop, not in one for job 501 alone.
    await plan({ 91: [501, 505] });
    expect(badges().orderitemcheckliststate).toEqual({ '501_505': 'STARTED' });
    session.group.get('items.0.orderitems.0')?.patch({ amtdlv: 1 });
    await session.save(true);
    expect(badges().orderitemcheckliststate).toEqual({ '501_505': 'STARTED' });
    await complete();
    expect(await notes()).toEqual([{ 501: 1, 505: 4 }]);
  });

  it('keeps the goods that were entered for a job that the office finishes', async () => {
    await plan({ 91: [501, 502] });
    await note(1);
    // Status 40 comes from the office while the note is still on the device. The job remains part
    // of the note with the 1 that was entered.
    changes.jobs = [{ ...job(501, 71), status: 40 }, job(502, 71)];
    await TestBed.inject(JobDownloadService).sync(APILevel.APILEVEL);
    await complete();
    expect(await notes()).toEqual([{ 501: 1, 502: 4 }]);
  });

  it.each([
    ['a note that was saved for one of them', () => note(1), { 501: 1, 502: 4 }],
    ['a note that nobody has opened', async () => undefined, { 501: 4, 502: 4 }],
  ])(
    'delivers the goods of jobs that the office finishes over the last form, with %s',
    async (_, before, amounts) => {
      await plan({ 91: [501, 502] });
      await before();
      fillIn = async () => {
        await enter(FINISH, { receiver: 'Meier' });
        // Job 502 is finished by the office between the start of the end and its report. It was
        // among the jobs of the delivery, so it is reported with its goods.
        changes.jobs = [job(501, 71), { ...job(502, 71), status: 40 }];
        await TestBed.inject(JobDownloadService).sync(APILevel.APILEVEL);
        return true;
      };
      expect(await complete()).toBe(true);
      expect([await notes(), await ends()]).toEqual([[amounts], ['501,502']]);
    },
  );

  it('takes no count of load carriers to the next stop in a form about the tour', async () => {
    await plan({ 91: [501], 92: [504] });
    await redefine(form(GOODS, 'Pallets', '<field name="cargo" type="cargoitem" tableMode="true"/>'));
    const session = await open(GOODS, 'kez/Tour');
    session.group.patch({ cargo: [{ returnamt: 3 }] });
    await session.save();
    await state.setTourStopId(NEXT_STOP);
    // The form is about the tour, which is the same at both stops, but the carriers were counted
    // at the first.
    expect((await open(GOODS, 'kez/Tour')).group.raw()['cargo']).toMatchObject([{ returnamt: null }]);
  });

  it.each<[Record<number, number[]>, object[]]>([
    [{ 92: [501, 504] }, [{ 501: 3 }, { 504: 4 }]],
    [{ 92: [501] }, [{ 501: 3 }]],
  ])('reports no goods twice of a job that moves after its note was sent: %j', async (stops, amounts) => {
    await plan({ 91: [501], 92: [504] });
    // Job 501 is reported with 3 before it moves. At its new stop the note may contain the other
    // job only, and if there is none, no further note is sent.
    await (await note(3)).submit();
    await plan(stops);
    await state.setTourStopId(NEXT_STOP);
    expect(await complete(NEXT_STOP)).toBe(true);
    expect(await notes()).toEqual(amounts);
  });

  it('reports no goods twice in a form of the day when a job joins and leaves again', async () => {
    await plan({ 91: [501] });
    await redefine({ expiration: 'DAY' });
    await (await note(3)).submit();
    await plan({ 91: [501, 505] });
    // Opened while job 505 is at the stop, which begins a form for it. When the job leaves again,
    // nothing is left to report, and the begun form must not fall back on job 501.
    await open(GOODS);
    await plan({ 91: [501] });
    await complete();
    expect(await notes()).toEqual([{ 501: 3 }]);
  });

  it('keeps the count of load carriers when the job of the first one leaves', async () => {
    await plan({ 91: [501, 502] });
    await redefine(form(GOODS, 'Pallets', '<field name="cargo" type="cargoitem" tableMode="true"/>'));
    await enter(GOODS, { cargo: [{ returnamt: 3 }] });
    await plan({ 91: [502], 92: [501] });
    // The 3 were counted in the row of job 501, which has left. The count goes on in the row of
    // 502, whose item is 802.
    expect((await open(GOODS)).group.raw()['cargo']).toMatchObject([{ id: 802, jobid: 502, returnamt: 3 }]);
  });

  // After the name come the expiration, what happens before the job joins, the notes that are sent
  // in all, and the reported deliveries. Where the first delivery was reported, job 505 gets one
  // of its own; where only a note was sent, a single delivery ends both jobs.
  it.each<[string, string, () => Promise<unknown>, object[], string[]]>([
    ...['REQUEST', 'DAY'].map((expiration): [string, string, () => Promise<unknown>, object[], string[]] => [
      'the delivery',
      expiration,
      () => note(3).then(() => complete()),
      [{ 501: 3 }, { 505: 4 }],
      ['501', '505'],
    ]),
    [
      'a refusal',
      'REQUEST',
      async () => {
        // A draft that was begun and not completed before the refusal. Its 3 appear in no note,
        // neither then nor with the later job.
        const begun = await open(GOODS);
        begun.group.get('items.0.orderitems.0')?.patch({ amtdlv: 3 });
        await begun.save();
        await enter(FINISH, { refused: 'Closed' });
        await complete();
      },
      [{ 505: 4 }],
      ['501', '505'],
    ],
    [
      'a note that is sent',
      'DAY',
      async () => (await note(3)).submit(),
      [{ 501: 3 }, { 505: 4 }],
      ['501,505'],
    ],
    [
      'a note that is sent, and a look at a further one',
      'REQUEST',
      async () => {
        await (await note(3)).submit();
        // A look adds no goods, so the further note holds only the job that has joined.
        await (await open(GOODS)).save();
      },
      [{ 501: 3 }, { 505: 4 }],
      ['501,505'],
    ],
    [
      'a note that is sent, and an entry into a further one',
      'REQUEST',
      async () => {
        await (await note(3)).submit();
        // Here the driver enters an amount for job 501 again, on purpose, and it is sent beside
        // the first.
        await note(1);
      },
      [{ 501: 3 }, { 501: 1, 505: 4 }],
      ['501,505'],
    ],
  ])(
    'reports no goods twice when a job joins after %s (%s)',
    async (_, expiration, before, amounts, ended) => {
      await plan({ 91: [501] });
      await redefine({ expiration });
      await before();
      await plan({ 91: [501, 505] });
      // After a restart the device has to know from its storage which goods were reported.
      await start();
      expect(await complete()).toBe(true);
      expect([await notes(), await ends()]).toEqual([amounts, ended]);
    },
  );

  it('reports no goods twice when the job that a note was begun for leaves again', async () => {
    await plan({ 91: [501] });
    await (await note(3)).submit();
    await plan({ 91: [501, 505] });
    // Job 501 has been reported, so this further note is for 505 alone. When 505 leaves, the note
    // goes out empty and does not turn to 501 again.
    await note(2);
    await plan({ 91: [501], 92: [505] });
    await complete();
    expect(await notes()).toEqual([{ 501: 3 }, {}]);
  });

  it.each([
    ['is sent with the delivery', SAVED_ONLY],
    ['sends itself', ''],
  ])('leaves a job open that joins over a last form that %s', async (_, options) => {
    finishOptions = options;
    await plan({ 91: [501] });
    // Adds fields that take their content from the jobs in different ways, so that the test shows
    // for each that the joining job stays out.
    await redefine({
      formdata: day().dynforms[2]?.formdata.replace(
        '</form>',
        `<field name="cargo" type="jobgroupcargoitem"/><field name="pay" type="payment"/>
         <field name="given" type="assigncargoitem"/><field name="sums" type="cargoitem"/>
         <field name="jobs" type="hiddenobjinfo" dataSource="localaffectedjobkezidlist"/></form>`,
      ),
    });
    await note(1);
    await enter(GOODS, { given: [{ amtassign: 2 }] });
    fillIn = async () => {
      const session = await open(FINISH);
      session.group.patch({ receiver: 'Meier' });
      // The job joins while the customer signs, and as the first in the order. The delivery was
      // begun with 501 alone and has to end with that one.
      await plan({ 91: [505, 501] });
      await session.save(true);
      if (!options) await session.submit();
      return true;
    };
    expect(await complete()).toBe(true);
    expect([await notes(), await ends()]).toEqual([[{ 501: 1 }], ['501']]);
    expect((await sent(FINISH)).at(-1)).toMatchObject({ receiver: 'Meier' });
    expect((await sent(GOODS))[0]).toMatchObject({
      cargo: [{ sjobid: 501 }],
      sums: [{ jobid: 501 }],
      given: [{ assignedsjobid: 501 }],
      pay: [{ jobid: 501 }, {}],
      jobs: JSON.stringify([{ id: 501, label: 'J501', branchid: 71, recipientbranchid: 71 }]),
    });
    // In the order of the new plan: 505 is open, 501 finished.
    expect(statuses()).toEqual([20, 40]);
    const onDevice = TestBed.inject(OrderItemsZivadOervice).orderItems$.value;
    expect(onDevice.find(({ id }) => id.kezId === 805)?.amtdlv).toBeUndefined();

    // The job that was left open is delivered by a second run, with a note of its own.
    expect(await complete()).toBe(true);
    expect([await notes(), await ends()]).toEqual([
      [{ 501: 1 }, { 505: 4 }],
      ['501', '505'],
    ]);
    expect((await sent(GOODS))[1]).toMatchObject({ cargo: [{ sjobid: 505 }] });
  });

  // The number is the days that pass, the object what is reported for the jobs of each delivery.
  // The refusal goes along with the jobs to a stop that takes the place of the old one, but not
  // into the next day. If the old stop is still there, it keeps the refusal itself, whatever jobs
  // it has by then.
  it.each<[string, Record<number, number[]>[], number, object]>([
    ['a job leaves', [{ 91: [501] }], 0, { 501: true }],
    ['it is planned anew', [{ 92: [501, 505] }], 0, { '501,505': true }],
    ['it is planned anew and a job leaves', [{ 92: [501, 505] }, { 92: [501] }], 0, { 501: true }],
    ['it is planned anew in another order', [{ 91: [505, 501] }, { 92: [505, 501] }], 0, { '505,501': true }],
    ['a job joins and it is planned anew', [{ 91: [501, 506] }, { 92: [501, 506] }], 0, { '501,506': true }],
    ['it is planned anew for another day', [{ 92: [501, 505] }], 1, { '501,505': undefined }],
    ['another one gets its jobs', [{ 92: [501, 505], 91: [504] }], 0, { '501,505': undefined, 504: true }],
  ])('is refused as a form has said that was sent before, when %s', async (_, plans, days, refused) => {
    finishOptions = '';
    await plan({ 91: [501, 505] });
    await submitFinish({ receiver: 'Meier', refused: 'Closed' });
    vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + days * 86_400_000 });
    for (const stops of plans) await plan(stops);
    fillIn = async () => true;
    // The one that has the jobs now comes first.
    for (const kezId of Object.keys(plans.at(-1) ?? {})
      .map(Number)
      .reverse()) {
      // Stop numbers come in ascending order, so the reversal starts with 92.
      const stop = { ...STOP, kezId };
      await state.setTourStopId(stop);
      expect(await finish({ ...visit(stop), menu: { ...MENU, items: [] } })).toBe(true);
    }
    expect(Object.fromEntries(await reportedEnds())).toEqual(refused);
  });

  it('is not refused when a refused job joins after the customer has signed', async () => {
    finishOptions = '';
    await plan({ 91: [501], 92: [504] });
    await submitFinish({ receiver: 'Meier', refused: 'Closed' });
    await state.setTourStopId(NEXT_STOP);
    await submitFinish({ receiver: 'Weber' });
    // Job 501 brings a refusal from its former stop. At the new one a form without a refusal has
    // been signed, and that one decides.
    await plan({ 92: [504, 501] });
    expect(await complete(NEXT_STOP)).toBe(true);
    expect(await reportedEnds()).toEqual([['504,501', undefined]]);
  });

  it.each(['REQUEST', 'DAY', 'WEEK', 'JOB'])(
    'needs a form of expiration %s again for an action that requires it, when a job has joined',
    async (expiration) => {
      await plan({ 91: [501] });
      await redefine({ expiration });
      const isFinished = () => forms.isFormFinished(definitionOf(GOODS), STOP.objRef);
      await (await note(3)).submit();
      expect(await isFinished()).toBe(true);
      await plan({ 91: [501, 505] });
      // The submitted note does not cover job 505, so an action that requires the form has to wait
      // until a further one is submitted.
      expect(await isFinished()).toBe(false);
      await (await open(GOODS)).submit();
      expect(await isFinished()).toBe(true);
      // The further note names only what the first did not.
      expect(await notes()).toEqual([{ 501: 3 }, { 505: 4 }]);
    },
  );

  // Each run queues a photo for the job, with its number, and then the end of the delivery, with
  // the list of jobs as text. The second run must bring neither again for 501.
  it('proves with a further photo only what has joined since the first', async () => {
    const deliver = () => TestBed.inject(QuickDelivery).run(visit());
    await plan({ 91: [501] });
    await deliver();
    await plan({ 91: [501, 505] });
    expect(await deliver()).toBe(true);
    expect((await queued()).map(({ data }) => data?.['jobidstr'] ?? data?.['objId'])).toEqual([
      ...[501, '501'],
      ...[505, '505'],
    ]);
  });

  it('asks again for a last form that was sent before a job joined', async () => {
    finishOptions = '';
    await plan({ 91: [501] });
    fillIn = async () => {
      const session = await open(FINISH);
      session.group.patch({ receiver: 'Meier' });
      await session.submit();
      // The last form is out, but the delivery could not be reported, so the form would normally
      // be used again without asking.
      outbox.room = 0;
      return true;
    };
    expect(await complete()).toBe(false);
    outbox.room = Infinity;
    await plan({ 91: [501, 505] });
    // The form was signed for fewer jobs than the stop has now. It opens again, the driver
    // cancels, and so nothing may be reported.
    fillIn = async () => false;
    expect([await complete(), await ends()]).toEqual([false, []]);
  });

  it('ends nothing when the stop goes while its last form is open', async () => {
    await plan({ 91: [501], 92: [504] });
    await note(1);
    // While the form is open, a download removes the stop. The driver confirms, yet there is
    // nothing left to end.
    fillIn = () => plan({ 92: [504] }).then(() => true);
    expect([await complete(), await endpoints()]).toEqual([false, []]);
  });
});

it('has the stop open with all entries or finished with all requests, wherever the app ends', async () => {
  await enter(NOTE, { by: 'Anna' });
  await enter(FINISH, { receiver: 'Meier' });
  fillIn = async () => true;
  const outcomes = new Set<string>();
  let isDone = false;
  for (let steps = 0; !isDone; steps++) {
    // Lets the app end one step later in each round until the delivery runs through, so that each
    // place in between is tried once.
    isDone = await device.runFor(steps, () => finish());
    await start();
    const requests = (await endpoints()).join(' ');
    outcomes.add(requests);
    // The number of steps is part of the comparison just so that a failure shows where the app had
    // ended.
    expect([steps, statuses()]).toEqual([steps, requests ? FINISHED : OPEN]);
    // Without requests the entries have to be intact, and the next round goes on with the same
    // device. After a finished delivery a new one is set up.
    if (!requests) {
      expect((await open(FINISH)).group.valueAt('receiver')).toBe('Meier');
      continue;
    }
    await arrive();
    await enter(NOTE, { by: 'Anna' });
    await enter(FINISH, { receiver: 'Meier' });
  }
  // Both outcomes must have occurred, and no mixture of them. Three of the four requests, for
  // example, would be a third entry in the set.
  expect(outcomes).toEqual(new Set(['', 'dynform dynform tourjobend stopleave']));
}, 60_000);

describe('with one photo', () => {
  const deliver = () => TestBed.inject(QuickDelivery).run(visit());

  // One photo serves all three jobs and is queued once for each. The way with one photo reports no
  // departure.
  it('proves the delivery of each job', async () => {
    expect(await deliver()).toBe(true);
    expect(await endpoints()).toEqual(['photodoc', 'photodoc', 'photodoc', 'tourjobend']);
    expect((await queued())[1]).toMatchObject({
      shortLabel: 'Lieferfoto (1/1)',
      data: { objId: 502, image: '#binaryFile:datafiles/1.jpg', isdeliveryextfile: true },
    });
    expect(statuses()).toEqual(FINISHED);
  });

  it('says that it was refused in a form of its own stop', async () => {
    finishOptions = '';
    await arrive();
    await submitFinish({ refused: 'Closed' });
    // The next stop ends first and must not take the refusal, which belongs to the stop where the
    // form was submitted.
    await TestBed.inject(QuickDelivery).run(visit(NEXT_STOP));
    await deliver();
    expect(await reportedEnds()).toEqual([
      ['504', undefined],
      ['501,502,503', true],
    ]);
  });

  it('leaves nothing behind when it fails, and stays silent', async () => {
    // Two of the four requests find room, the third photo does not. The two are taken back, the
    // jobs stay open and the photo file is deleted.
    outbox.room = 2;
    expect(await deliver()).toBe(false);
    expect([await endpoints(), statuses(), alerts.alerts]).toEqual([[], OPEN, []]);
    expect(deleteDataFile).toHaveBeenCalledWith('datafiles/1.jpg');
  });
});
