/*
 * Runs whole forms on a device and checks that stock and load carriers match what the server was
 * told. `enter` makes up rows, `fillIn` saves and submits them, and `queue` writes the request's
 * form data into the table `told` through the same database target as the bookings. `expected`
 * works out the amounts from `told` alone, `present` reads them from the services, and the two
 * must be equal after each event. Two further tests cover a sale that is partly taken back and the
 * tour named in a changed form.
 */
import { importProvidersFrom } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { type Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { DayDevice } from '../../../testing/day-device';
import { randomNumbers } from '../../../testing/random-numbers';
import { AppParameter } from '../../_model/app-parameter';
import type { CargoItem } from '../../_model/cargo-item';
import type { DynForm } from '../../_model/dyn-form';
import type { DynFormData } from '../../_model/dyn-form-data';
import type { RemoteAction } from '../../_model/remote-action';
import { isArray } from '../../_util/functions/values';
import { AppParameterZivadOervice } from '../app-parameter/app-parameter-zivad-oervice';
import { CargoItemTypesZivadOervice } from '../cargo-item-types/cargo-item-types-zivad-oervice';
import { CargoItemsZivadOervice } from '../cargo-items/cargo-items-zivad-oervice';
import { GeneralClientStateService } from '../client-state/general-client-state.service';
import { APILevel } from '../communication/api-level';
import { DataTasksService } from '../data-tasks/data-tasks.service';
import { DynFormsZivadOervice } from '../dyn-forms/dyn-forms-zivad-oervice';
import type { FormOptions } from '../dyn-forms/form-session';
import { FormSessions } from '../dyn-forms/form-sessions';
import { FormSubmission } from '../dyn-forms/form-submission';
import type { Values } from '../form-engine/controls/control-node';
import { MaterialsZivadOervice } from '../materials/materials-zivad-oervice';
import { DbPersistenceService } from '../persistence/db-persistence.service';
import type { DbTarget } from '../persistence/db-target';
import { RemoteActionService } from '../remote-action/remote-action.service';
import { JobDownloadService } from '../servicejobs/job-download.service';
import { ServicejobsZivadOervice } from '../servicejobs/servicejobs-zivad-oervice';
import { StockZivadOervice } from '../stock/stock-zivad-oervice';
import { TourStopsZivadOervice } from '../tour-stop/tour-stops-zivad-oervice';
import { TourZivadOervice } from '../tour/tour-zivad-oervice';
import { PostProcessorModule } from './post-processor.module';

type Row = Record<string, unknown>;
type Random = (limit: number) => number;

/** The fields of goods, by the names of their values. */
const FIELDS = {
  sales: 'formpi_drivingsales',
  instead: 'formpi_alternative_orderitems',
  delivered: 'formpi_orderitems_checklist',
  added: 'formpi_addorderitem',
  taken: 'formpi_unannoucedreturnorderitem',
  counted: 'formpi_stock_checklist',
  loaded: 'formpi_loadcargoitems',
  assigned: 'formpi_assigncargoitems',
};
type FieldName = keyof typeof FIELDS;
const NAMES = Object.keys(FIELDS) as FieldName[];
/**
 * The value goes into the markup unescaped, so it must not contain quotes or angle brackets.
 */
const text = (name: string, value = '') => `<field name="${name}" type="text" defValue="${value}"/>`;
/**
 * Each kind of goods needs three fields: one for the rows, the flag that switches its
 * post-processor on, and `<flag>_key`, which says where the rows are. For sales these are `sales`,
 * `formpi_drivingsales` with "true" and `formpi_drivingsales_key` with "sales".
 */
const FORM = `<form targetRef="kez/TourStop" editable="true">
  ${Object.entries(FIELDS)
    .map(([name, flag]) => text(name) + text(flag, 'true') + text(`${flag}_key`, name))
    .join('')}
  ${text('formpi_unannoucedreturnorderitem_type', 'OITRT')}</form>`;
/**
 * Here `sales` is a real control that offers rows from the stock, unlike the text field of the
 * same name in `FORM`, which takes whatever rows it is given.
 */
const SALE = `<form targetRef="kez/TourStop" editable="true"><field name="sales" type="drivingsales"
  fieldNames="oi.posidx,amtavail,drivingsale" fieldTypes="hidden,amtavail,drivingsale"/></form>`;

const TOUR = { id: 9, label: 'T9' };
/**
 * Ids of materials; the position numbers and labels below are derived from them.
 */
const ARTICLES = [5, 6];
/** Of load carriers; the tour begins with some of the first. */
const TYPES = ['C', 'D', 'E'];
/**
 * Large compared with the single amounts entered at random, which are 8 at most.
 */
const PLENTY = 1000;
/**
 * The id stays unique with and without a job: article 5 gives 500 on the tour itself and 1410 for
 * job 910.
 */
const orderItem = (mat: number, posidx: string, job?: number) => ({
  ...{
    id: 100 * mat + (job ?? 0),
    posidx,
    label: `Article ${mat}`,
    material: { id: mat, label: `Article ${mat}` },
  },
  ...{ tour: TOUR, amtord: PLENTY, servicejob: job && { id: job, label: `J${job}` } },
});
/**
 * Numbers tie the records together: stop 91 lists job 910, and 910 / 10 leads back to the stop.
 * Each article is ordered twice, as position "50" on the tour and "51" for job 910, so the device
 * begins with twice `PLENTY` of it. The forms get the ids 17 and 18 in the order of the array.
 */
const DAY = {
  tours: [{ ...TOUR, status: 30 }],
  tourStops: [91, 92].map((id) => ({ id, label: 'Stop', tour: TOUR, sjidlist: `${id}0` })),
  jobs: [910, 920].map((id) => ({ id, label: `J${id}`, status: 20, tour: TOUR, tourstop: { id: id / 10 } })),
  orderitems: ARTICLES.flatMap((mat) => [orderItem(mat, `${mat}0`), orderItem(mat, `${mat}1`, 910)]),
  cargoitems: [{ id: 31, label: 'Cage', extid: 'C', amtopen: PLENTY, tour: TOUR }],
  dynforms: [FORM, SALE].map((formdata, index) => ({
    ...{ id: 17 + index, label: 'Goods', name: 'Goods', expiration: 'REQUEST' },
    formdata,
  })),
};

let backend: Backend;
let device: DayDevice;
/**
 * While false, `queue` fails after it has written its row.
 */
let canQueue: boolean;
/**
 * Kept outside the app, so that `start` can open the same stop again after a restart.
 */
let stop = 91;

beforeAll(async () => {
  backend = await startBackend();
});
afterAll(() => backend.close());

/**
 * Begins the app anew on what the device has stored. The services must be fetched again each time,
 * as those from before the restart belong to the old app; callers therefore replace their `app`
 * with the result.
 */
async function start() {
  device.restart();
  const parameters = await device.get(AppParameterZivadOervice);
  parameters.appParameters$.next(new AppParameter({ 'kezmc.mode.jobsource': 3 }));
  const app = {
    cargoItems: await device.get(CargoItemsZivadOervice),
    forms: await device.get(DynFormsZivadOervice),
    materials: await device.get(MaterialsZivadOervice),
    state: await device.get(GeneralClientStateService),
    stock: await device.get(StockZivadOervice),
    stops: await device.get(TourStopsZivadOervice),
    types: await device.get(CargoItemTypesZivadOervice),
    jobs: await device.get(ServicejobsZivadOervice),
    tours: await device.get(TourZivadOervice),
  };
  // The stock loads on its own; without waiting, a form could be opened or an amount compared too
  // early.
  await app.stock.whenLoaded();
  await visit(app, stop);
  return app;
}
type App = Awaited<ReturnType<typeof start>>;

/** As the page of a stop does, also when it is opened again. */
async function visit({ state }: Pick<App, 'state'>, kezId: number): Promise<void> {
  stop = kezId;
  await state.setTourStopId({ kezId, objRef: 'kez/TourStop' });
}

/** The outbox: what is in it reaches the server, sooner or later. */
async function queue(action: RemoteAction, within?: DbTarget): Promise<void> {
  // A request stored apart from its bookings could survive without them, or they without it, so
  // this counts as an error.
  if (!within) throw new Error('The request must be stored with what it books');
  const { rawData } = action.data?.['options'] as { rawData: { formdata: Values } };
  // The defaults cover an action without follow-up actions; the form id would then be NaN.
  const [{ params } = {}] = action.afterSendActions;
  const parameters = [Number(params?.['formDataId']), JSON.stringify(rawData.formdata)];
  await within.run({ statement: 'INSERT INTO told (form, formdata) VALUES (?, ?)', parameters });
  // Thrown after the insert on purpose: both the row in `told` and the bookings have to be undone.
  if (!canQueue) throw new Error('The disk is full');
}

/** What the server knows of each form in the end. */
async function told(): Promise<Map<number, Values>> {
  // A form submitted again has several rows. They are read in the order of writing and a later one
  // replaces the earlier in the map, so each form counts once, with its last contents.
  const persistence = TestBed.inject(DbPersistenceService);
  const statement = 'SELECT form, formdata FROM told ORDER BY rowid';
  const { values = [] } =
    (await persistence.executeQuery(await persistence.getKezDb(), { statement, parameters: [] })) ?? {};
  return new Map(values.map(({ form, formdata }) => [Number(form), JSON.parse(String(formdata)) as Values]));
}

// Loads the day in steps. The entry "*" of the switches holds one answer at a time, so each sync
// directly follows the setting of its body. The outbox is replaced last, when the table it writes
// to exists.
beforeEach(async () => {
  canQueue = true;
  device = new DayDevice(backend, [
    importProvidersFrom(PostProcessorModule),
    { provide: DataTasksService, useValue: {} },
  ]);
  const app = await start();
  const materials = ARTICLES.map((id) => ({ id, label: `Article ${id}` }));
  backend.switches.set('*', { body: { materials } });
  await app.materials.sync();
  // The types get the ids 3, 4 and 5 for C, D and E.
  backend.switches.set('*', { body: TYPES.map((extid, id) => ({ id: id + 3, label: extid, extid })) });
  await app.types.sync(APILevel.APILEVEL);
  backend.switches.set('*', { body: DAY });
  await TestBed.inject(JobDownloadService).sync(APILevel.APILEVEL);
  await app.state.setTourId({ kezId: 9, objRef: 'kez/Tour' });
  await visit(app, 91);
  const persistence = TestBed.inject(DbPersistenceService);
  const statement = 'CREATE TABLE told (form INTEGER, formdata TEXT)';
  await persistence.executeQuery(await persistence.getKezDb(), { statement, parameters: [] });
  device.add({ provide: RemoteActionService, useValue: { sendRemoteAction: queue } });
});

/**
 * These two fields hold groups with the rows inside; the others hold the rows directly.
 */
const groupMember = { delivered: 'orderitems', counted: 'items' } as Partial<Record<FieldName, string>>;

/**
 * Gives the rows of a field as a flat list, whichever shape it has, and none if the field was
 * never filled.
 */
function rowsOf(values: Values, name: FieldName): Row[] {
  const value = values[name];
  if (!isArray(value)) return [];
  const member = groupMember[name];
  return (member ? (value as Row[]).flatMap((group) => group[member]) : value) as Row[];
}

/**
 * The column of each field that moves goods. Stock-taking is the odd one: its `correction` is
 * subtracted from the stock.
 */
const AMOUNTS: Record<FieldName, string> = {
  sales: 'drivingsale',
  instead: 'amtdlv',
  delivered: 'amtdlv',
  added: 'amtord',
  taken: 'amtdlv',
  counted: 'correction',
  loaded: 'amtloaded',
  assigned: 'amtassign',
};

/**
 * `once` marks rows that a form may hold only once per article or type; `enter` compares it before
 * adding. Rows without it may repeat. Sales use the tour's position, such as "50", and deliveries
 * that of the job, "51".
 */
function newRow(name: FieldName, mat: number, type: string): Row {
  switch (name) {
    case 'sales':
    case 'instead':
      return { once: mat, mat, posidx: `${mat}0` };
    case 'delivered':
      return { once: mat, mat, posidx: `${mat}1` };
    case 'loaded':
      return { once: 3, id: 3, extid: 'C', label: 'Cage' };
    case 'assigned':
      // Only type C is on the tour from the start and has an item id. D and E are named by type
      // alone, which makes the booking find or create the item.
      return { once: type, extid: type, ...(type === 'C' && { id: 31 }) };
    default:
      return { mat, matid: mat, material: `Article ${mat}` };
  }
}

/** Not every field keeps what only the booking knows. */
function forget({ newPosidx: _place, assignedsjobid: _job, ...row }: Row): Row {
  return row;
}

/** Changes some rows, drops some and adds some. */
function enter(values: Values, random: Random): Values {
  // Fields left out here are not patched and keep their rows, which tests a submission where only
  // some fields changed.
  const entered: Values = {};
  for (const name of NAMES) {
    if (random(2)) continue;
    // Amounts come as number, as text or as null, since all three have to be booked alike.
    const amounts = () => ({
      [AMOUNTS[name]]: [random(9), String(random(9)), null][random(3)],
      ...(name === 'assigned' && { amtreturn: random(4) }),
    });
    // Drops about one row in four, lets about one in four forget its booking data, and gives about
    // half of them new amounts.
    const rows = rowsOf(values, name)
      .filter(() => random(4))
      .map((row) => (random(4) ? row : forget(row)))
      .map((row) => (random(2) ? { ...row, ...amounts() } : row));
    const added = newRow(name, ARTICLES[random(2)] ?? 0, TYPES[random(3)] ?? '');
    // A second row with the same `once` value would be one that the form cannot hold.
    if (!added['once'] || rows.every(({ once }) => once !== added['once']))
      rows.push({ ...added, ...amounts() });
    const member = groupMember[name];
    entered[name] = member ? [{ [member]: rows }] : rows;
  }
  return entered;
}

/**
 * Read from the state at each call, because events move the user between the two stops.
 */
const stopOf = ({ state, stops }: App) => stops.getTourStopById(state.theState.value?.tourStopId);

function definition({ forms }: App, kezId = 17): DynForm {
  const form = forms.getDynFormById({ kezId, objRef: 'kez/DynForm' });
  if (!form) throw new Error('The device has no such form');
  return form;
}

/**
 * The options are spread last, so a test can open another form or pass the data of a submitted
 * one.
 */
async function open(app: App, options: Partial<FormOptions> = {}) {
  return TestBed.inject(FormSessions).open({ form: definition(app), targetRef: 'kez/TourStop', ...options });
}

/** As the workbook does before it opens a submitted form again. */
async function rememberSubmitted(app: App, data: DynFormData, form = definition(app)): Promise<void> {
  // A copy is needed: the form data changes during the rework, and the differences are taken
  // against what was submitted before.
  data.origFormData = structuredClone(data.formData);
  await app.forms.saveFormData(data, form, 'kez/TourStop', stopOf(app));
}

/**
 * Submits after saving. A failure in `submit` is passed on to the caller, which the event with the
 * full disk relies on.
 */
async function fillIn(app: App, random: Random, options?: Partial<FormOptions>): Promise<void> {
  const session = await open(app, options);
  session.group.patch(enter(session.group.raw(), random));
  await session.save();
  await session.submit();
}

/**
 * Lists only finished forms of the current stop, so which forms can be reworked depends on the
 * last visit.
 */
async function submittedForms(app: App): Promise<DynFormData[]> {
  const stop = stopOf(app);
  const all = stop ? await app.forms.getAllDynFormDatasForObj(stop) : [];
  return all.filter(({ isFormFinished }) => isFormFinished);
}

/**
 * Missing and null amounts count as 0, and texts are read as numbers, as `enter` produces all of
 * these.
 */
const sum = (rows: Row[], column: string) => rows.reduce((total, row) => total + Number(row[column] ?? 0), 0);

/**
 * Computed from the sent forms only, with no look at the device. Example: 4 added and "3" sold of
 * article 5 make 2000 + 4 - 3 = 2001.
 */
function expected(forms: Values[]) {
  const rows = (name: FieldName) => forms.flatMap((values) => rowsOf(values, name));
  // Some fields know the article as `mat`, others as `matid`.
  const amount = (name: FieldName, mat: number) =>
    sum(
      rows(name).filter((row) => (row['mat'] ?? row['matid']) === mat),
      AMOUNTS[name],
    );
  return {
    articles: ARTICLES.map(
      (mat) =>
        2 * PLENTY +
        amount('added', mat) +
        amount('taken', mat) -
        amount('sales', mat) -
        amount('instead', mat) -
        amount('delivered', mat) -
        amount('counted', mat),
    ),
    cargo: TYPES.map((type) => {
      const ofType = (name: FieldName) => rows(name).filter(({ extid }) => extid === type);
      const [loaded, assigned] = [ofType('loaded'), ofType('assigned')];
      // Loading and returns add to what the vehicle carries, handing over takes away. With 5
      // loaded, 3 assigned and 1 returned, type C stands at 1003.
      const change = sum(loaded, 'amtloaded') - sum(assigned, 'amtassign') + sum(assigned, 'amtreturn');
      return (type === 'C' ? PLENTY : 0) + change;
    }),
    atCustomers: [910, 920].map((job) =>
      sum(
        rows('assigned').filter((row) => row['assignedsjobid'] === job),
        'amtassign',
      ),
    ),
  };
}

/**
 * Carriers without a job are on the vehicle and count with their open amount; those with a job
 * count with the delivered one. An article missing from the stock gives undefined, and the
 * comparison fails.
 */
function present({ stock, cargoItems }: App) {
  const items = stock.stock$.value?.getAppStockPlace()?.stockItems ?? [];
  const cargo = cargoItems.cargoItems$.value;
  const total = (listed: readonly CargoItem[], column: 'amtopen' | 'amtdlv') =>
    listed.reduce((amount, item) => amount + (item[column] ?? 0), 0);
  return {
    articles: ARTICLES.map((mat) => items.find(({ label }) => label === `Article ${mat}`)?.amtRemaining),
    cargo: TYPES.map((type) =>
      total(
        cargo.filter(({ servicejob, extId }) => !servicejob && extId === type),
        'amtopen',
      ),
    ),
    atCustomers: [910, 920].map((job) =>
      total(
        cargo.filter(({ servicejob }) => servicejob?.id.kezId === job),
        'amtdlv',
      ),
    ),
  };
}

// Each seed gives a repeatable run of 40 events: new forms, changes of submitted ones, a full
// disk, an interrupted submission, a repeated sending and visits to stops. The comparison after
// each event shows at once which one broke the balance.
it.each([1, 2, 3, 4])(
  'agrees with what the server was told, whatever happens on the way (%i)',
  async (seed) => {
    const random = randomNumbers(seed);
    let app = await start();
    for (let event = 0; event < 40; event++) {
      const what = random(8);
      const forms = await submittedForms(app);
      // With no forms the index is 0 and `data` undefined; the `|| 1` spares `random` a limit of
      // 0.
      const data = forms[random(forms.length || 1)];
      if (data) await rememberSubmitted(app, data);
      // Undefined without a submitted form, in which case `fillIn` simply fills in a new one.
      const rework = data && { data, reopened: { acid: 1, acukey: 'k' } };
      if (what < 2) await fillIn(app, random);
      else if (what < 4) await fillIn(app, random, rework);
      else if (what === 4) {
        canQueue = false;
        // The amounts must be as before the attempt, which the comparison below checks.
        await expect(fillIn(app, random, random(2) ? rework : undefined)).rejects.toThrow('full');
        canQueue = true;
      } else if (what === 5) {
        // The run may be cut off before, during or after the booking, so the device is started
        // again from what was stored. Either both the request and its bookings are there, or
        // neither.
        await device.runFor(random(60), () => fillIn(app, random, random(2) ? rework : undefined));
        app = await start();
      } else if (what === 6 && data) {
        // Sending a finished form again without changes must not book anything: the rows told to
        // the server stay as they were.
        const before = await told();
        const session = await open(app, { data, isComplete: true });
        await TestBed.inject(FormSubmission).submit(session, { receivers: [session.object, session.object] });
        const again = (await told()).get(Number(data.formDataId));
        for (const name of NAMES) expect(again?.[name]).toEqual(before.get(Number(data.formDataId))?.[name]);
      } else await visit(app, 91 + random(2));

      // `event` and `what` stand on both sides only so that a failure shows where in the run it
      // happened.
      expect({ event, what, ...present(app) }).toEqual({
        event,
        what,
        ...expected([...(await told()).values()]),
      });
    }
  },
);

// Sells all 1000 of position "50", then reopens the form and sells 998. The form must go on
// offering the sold-out article, with the full amount available, or the user could not lower the
// sale.
it('lets the user take back some of a sale after which nothing was left', async () => {
  const app = await start();
  const form = definition(app, 18);
  const sell = async (amount: number, options: Partial<FormOptions> = {}) => {
    const session = await open(app, { form: form.copy(), ...options });
    const before = rowsOf(session.group.raw(), 'sales');
    // The patch goes by place in the list, so the other rows get an empty object and stay
    // unchanged.
    session.group.patch({
      sales: before.map(({ posidx }) => (posidx === '50' ? { drivingsale: amount } : {})),
    });
    const { group } = await session.summarize();
    // `amtavail` is still `PLENTY` when the form is reopened, though nothing of the position is
    // left in stock: what the form itself sold counts as available to it.
    expect(rowsOf(group.raw(), 'sales')).toContainEqual(
      expect.objectContaining({ posidx: '50', amtavail: PLENTY, drivingsale: amount }),
    );
    await session.save();
    await session.submit();
    return before.length;
  };
  const offered = await sell(PLENTY);
  expect(present(app).articles).toEqual([PLENTY, 2 * PLENTY]);
  const [data] = await submittedForms(app);
  if (data) await rememberSubmitted(app, data, form);
  // The same number of rows as at first shows that the sold-out position has not dropped out of
  // the list.
  expect(await sell(PLENTY - 2, { data, reopened: { acid: 1, acukey: 'k' } })).toBe(offered);
  // Of 2000, 998 are sold now, which leaves 1002; booking the second amount on top of the first
  // would leave 2.
  expect(present(app).articles).toEqual([PLENTY + 2, 2 * PLENTY]);
});

// The first form belongs to tour 9 and is changed after the switch to tour 10. It must keep naming
// 9, while a new form names 10.
it('names the tour of a form also when it is changed on another one', async () => {
  const app = await start();
  await fillIn(app, randomNumbers(1));
  await app.state.setTourId({ kezId: 10, objRef: 'kez/Tour' });
  const [data] = await submittedForms(app);
  // Set after the first submission, so it records just the two that follow; the calls still reach
  // `queue`.
  const sent = vi.spyOn(TestBed.inject(RemoteActionService), 'sendRemoteAction');
  if (data) await rememberSubmitted(app, data);
  await (await open(app, { data, reopened: { acid: 1, acukey: 'k' } })).submit();
  await (await open(app)).submit();
  expect(sent.mock.calls.map(([action]) => action.data?.['tourkezid'])).toEqual([9, 10]);
});
