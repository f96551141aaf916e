/*
 * Tests the processors for goods and load carriers by way of GeneralPostProcessorService, against
 * a test backend and the device's real services. Before each test a fresh device downloads one
 * small day and picks its tour and stop. A helper then submits rows under the flag of one
 * processor and gives back the rows that the processor returned, and the tests compare these and
 * the amounts the services hold afterwards. Where a form is submitted again, the earlier rows go
 * along as its former state, and only the difference may be booked.
 */
import { importProvidersFrom } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { type Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { DayDevice } from '../../../testing/day-device';
import { AppParameter } from '../../_model/app-parameter';
import { DynForm } from '../../_model/dyn-form';
import { KEZObject } from '../../_model/kez-object';
import { RemoteAction } from '../../_model/remote-action';
import { Tour } from '../../_model/tour';
import { AppParameterZivadOervice } from '../app-parameter/app-parameter-zivad-oervice';
import { CargoItemTypesZivadOervice } from '../cargo-item-types/cargo-item-types-zivad-oervice';
import { CargoItemsZivadOervice } from '../cargo-items/cargo-items-zivad-oervice';
import { GeneralClientStateService } from '../client-state/general-client-state.service';
import { APILevel } from '../communication/api-level';
import { MaterialsZivadOervice } from '../materials/materials-zivad-oervice';
import { OrderItemsZivadOervice } from '../order-items/order-items-zivad-oervice';
import { DbPersistenceService } from '../persistence/db-persistence.service';
import { JobDownloadService } from '../servicejobs/job-download.service';
import { StockZivadOervice } from '../stock/stock-zivad-oervice';
import { GeneralPostProcessorService } from './general-post-processor.service';
import type { Submission } from './post-processor';
import { PostProcessorModule } from './post-processor.module';

const TOUR = { id: 9, label: 'T9' };
/**
 * Without a job the item is just part of the tour's load, from which the tests sell; with one it
 * is ordered goods.
 */
const orderItem = (id: number, posidx: string, job?: number) => ({
  ...{ id, posidx, label: 'Cement', material: { id: 5, label: 'Cement' }, tour: TOUR, amtord: 10 },
  servicejob: job && { id: job, label: 'Delivery' },
});
/**
 * The stop lists job 500 alone, which is where the assignedsjobid of 500 in the expected rows
 * comes from. The cage has no job, so it counts as loaded and not as left at a customer.
 */
const DAY = {
  tours: [{ ...TOUR, status: 30 }],
  tourStops: [{ id: 91, label: 'Stop', tour: TOUR, sjidlist: '500' }],
  jobs: [{ id: 500, label: 'Delivery', status: 20, tour: TOUR, tourstop: { id: 91 } }],
  orderitems: [orderItem(701, '10'), orderItem(702, '20', 500)],
  cargoitems: [{ id: 31, label: 'Cage', extid: 'C', amtopen: 4, tour: TOUR }],
};

/**
 * One backend serves all tests, while the services are fetched again for each, so no test may rely
 * on amounts another has booked.
 */
let backend: Backend;
let orderItems: OrderItemsZivadOervice;
let cargoItems: CargoItemsZivadOervice;
let stock: StockZivadOervice;

beforeAll(async () => {
  backend = await startBackend();
});
afterAll(() => backend.close());

beforeEach(async () => {
  const device = new DayDevice(backend, [importProvidersFrom(PostProcessorModule)]);
  device.restart();
  (await device.get(AppParameterZivadOervice)).appParameters$.next(
    new AppParameter({ 'kezmc.mode.jobsource': 3 }),
  );
  const state = await device.get(GeneralClientStateService);
  orderItems = await device.get(OrderItemsZivadOervice);
  cargoItems = await device.get(CargoItemsZivadOervice);
  stock = await device.get(StockZivadOervice);
  // The backend's answer is switched between the two downloads, so the materials have to be synced
  // before the day's data takes their place.
  backend.switches.set('*', { body: { materials: [{ id: 5, label: 'Cement' }] } });
  await (await device.get(MaterialsZivadOervice)).sync();
  const types = await device.get(CargoItemTypesZivadOervice);
  vi.spyOn(types, 'getCargoItemTypeByExtId').mockReturnValue(undefined);
  backend.switches.set('*', { body: DAY });
  await TestBed.inject(JobDownloadService).sync(APILevel.APILEVEL);
  // Chosen after the download, when the device has the tour and the stop.
  await state.setTourId({ kezId: 9, objRef: 'kez/Tour' });
  await state.setTourStopId({ kezId: 91, objRef: 'kez/TourStop' });
});

/** Gives what the request says instead of the rows. */
async function submit(
  flag: string,
  rows: unknown,
  more: object = {},
  changed: Partial<Submission> = {},
): Promise<unknown> {
  // The flag switches on the processor of that name, and the field ending in _key says which field
  // has the rows. What is in changed comes last, so a test can put another object in place of the
  // stop or add the former state.
  const submission = {
    form: DynForm.fromDto({ id: 1, formdata: '<form/>' }),
    formData: { [flag]: true, [`${flag}_key`]: 'rows', rows, ...more },
    object: new KEZObject(91, undefined, '', 'kez/TourStop'),
    remoteAction: new RemoteAction({ endpoint: 'dynform' }),
    ...changed,
  };
  const updates = await TestBed.inject(DbPersistenceService).transaction((within) =>
    TestBed.inject(GeneralPostProcessorService).handlePostProcessors({ ...submission, within }),
  );
  // Undefined when the processor returns no rows, as the checklist of ordered goods does.
  return updates.find(({ key }) => key === 'rows')?.value;
}
const amounts = () =>
  orderItems.orderItems$.value.map(({ posidx, amtord, amtdlv }) => [posidx, amtord, amtdlv]);

it.each([
  ['formpi_drivingsales', 'drivingsale'],
  ['formpi_alternative_orderitems', 'amtdlv'],
])('books what was sold from the vehicle for the job of the stop (%s)', async (flag, column) => {
  const sold = { posidx: '10', [column]: 3 };
  // Three of the ten pieces at position 10 are sold, so 7 stay there and a new item has 3
  // delivered. The row with 0 and the null row book nothing, and null comes back as an empty
  // object.
  const sent = await submit(flag, [sold, { posidx: '20', [column]: 0 }, null]);
  // The new item is the last in the list. Its position is made on the device, so it is read here
  // instead of being expected as a fixed text.
  const [posidx] = amounts().at(-1) ?? [];
  expect(sent).toEqual([
    { ...sold, newPosidx: posidx, assignedsjobid: 500 },
    { posidx: '20', [column]: 0 },
    {},
  ]);
  expect(amounts()).toEqual(
    expect.arrayContaining([
      ['10', 7, undefined],
      [posidx, expect.anything(), 3],
    ]),
  );
});

it('books what was delivered of the ordered goods, also that nothing was', async () => {
  const sold = vi.spyOn(stock, 'itemsSold');
  // Only the 0 is an answer. A missing amount and null both mean that nobody filled in the row.
  const rows = [{ posidx: '20', amtdlv: 0 }, { posidx: '10' }, { posidx: '10', amtdlv: null }];
  expect(await submit('formpi_orderitems_checklist', [{ orderitems: rows }, {}])).toBeUndefined();
  // For arrays this also compares the length, so the two rows without an amount must not reach the
  // stock.
  expect(sold.mock.calls[0]?.[0]).toMatchObject([{ posidx: '20', amt: 0 }]);
  expect(amounts()).toContainEqual(['20', 10, 0]);
});

it.each([
  ['formpi_orderitems_checklist', (rows: object[]) => [{ orderitems: rows }]],
  ['formpi_alternative_orderitems', (rows: object[]) => rows],
])('books only what was changed of items that have other positions since (%s)', async (flag, valueOf) => {
  const delivered = (first: string, second: string, amtdlv: number) =>
    valueOf([
      { oiid: 701, posidx: first, amtdlv: 1 },
      { oiid: 702, posidx: second, amtdlv },
    ]);
  // Item 702 goes from 4 to 6 and item 701 stays at 1, so only 2 may be booked. Comparing by
  // position would set 701 against the 4 and 702 against the 1, and give -3 and 5.
  const before = { [flag]: true, [`${flag}_key`]: 'rows', rows: delivered('20', '10', 4) };
  await submit(flag, delivered('10', '20', 6), {}, { before });
  // The former amounts were not booked in this test, so 702 shows the bare difference of 2 and 701
  // shows nothing delivered.
  expect(amounts()).toEqual([
    ['10', 10, undefined],
    ['20', 10, 2],
  ]);
});

it.each([
  ['formpi_orderitems_checklist', 'amtdlv', 702, '10', ['20', 10, 3]],
  ['formpi_alternative_orderitems', 'amtdlv', 701, '20', ['10', 7, undefined]],
  ['formpi_drivingsales', 'drivingsale', 701, '20', ['10', 7, undefined]],
])('books an item that %s shows at its former position', async (flag, column, oiid, posidx, expected) => {
  // The id and the position point to different items, and the id has to win: 702 is booked at 20
  // although its row says 10.
  const row = { oiid, posidx, [column]: 3 };
  await submit(flag, [flag === 'formpi_orderitems_checklist' ? { orderitems: [row] } : row]);
  expect(amounts()).toContainEqual(expected);
});

it('leaves a sale where it is booked when another article has its position since', async () => {
  const flag = 'formpi_drivingsales';
  const soldOut = { oiid: 700, posidx: '10', drivingsale: 5, newPosidx: 'app1', assignedsjobid: 500 };
  // The form shows the row without its booking, so the new position and the job can only come from
  // the former state.
  const { newPosidx: _place, assignedsjobid: _job, ...shown } = soldOut;
  const before = {
    [flag]: true,
    [`${flag}_key`]: 'rows',
    rows: [soldOut, { oiid: 701, posidx: '20', drivingsale: null }],
  };
  // Item 701 now has position 10, which belonged to 700 before. Matched by position, it would take
  // over the booking at app1; matched by id, 700 gets its booking back and the sale of 701 counts
  // as new.
  const sent = await submit(flag, [{ oiid: 701, posidx: '10', drivingsale: 2 }, shown], {}, { before });
  expect(sent).toMatchObject([{ oiid: 701, assignedsjobid: 500 }, soldOut]);
});

it('loads and hands over load carriers', async () => {
  const open = () => cargoItems.getCargoItemByExtId('C')?.amtopen;
  await submit('formpi_loadcargoitems', [
    { extid: 'C', id: 3, label: 'Cage', amtloaded: 2 },
    { amtloaded: 0 },
  ]);
  // Four were open and two are loaded; the row with 0 adds nothing.
  expect(open()).toBe(6);

  const rows = [{ id: 31, amtassign: 5, amtreturn: 1 }, { id: 31 }, { extid: 'unknown', amtassign: 1 }];
  const sent = await submit('formpi_assigncargoitems', rows);
  expect(sent).toEqual(rows.map((row) => ({ ...row, assignedsjobid: 500 })));
  // Of the 6 open, 5 are handed over and 1 comes back, which leaves 2. The row without amounts and
  // the one with an unknown type change nothing, yet both are returned with the job.
  expect(open()).toBe(2);
  const atCustomers = () => cargoItems.cargoItems$.value.filter(({ servicejob }) => servicejob);
  expect(atCustomers()).toMatchObject([{ amtdlv: 5, amtreturn: 1 }]);

  // The back end has not heard of it.
  await TestBed.inject(JobDownloadService).sync(APILevel.APILEVEL);
  // The download still says 4 open and none at a customer, so overwriting the device's items with
  // it would give 4 and 0.
  expect([open(), atCustomers().length]).toEqual([2, 1]);
});

describe('load carriers', () => {
  const cage = (id: number, more: object) => ({ ...DAY.cargoitems[0], id, ...more });
  const atCustomer = { servicejob: { id: 500 }, amtopen: 2 };
  const flag = 'formpi_assigncargoitems';
  const download = async (...cargoitems: object[]) => {
    // Only the cargo items differ from the usual day, so the chosen stop keeps its job.
    backend.switches.set('*', { body: { ...DAY, cargoitems } });
    await TestBed.inject(JobDownloadService).presync();
    await TestBed.inject(JobDownloadService).sync(APILevel.APILEVEL);
  };
  const amountsAtCustomer = () =>
    cargoItems.cargoItems$.value
      .filter(({ servicejob }) => servicejob)
      .map(({ amtdlv = 0, amtreturn = 0 }) => [amtdlv, amtreturn]);

  // After the title come the rows first submitted, the changed rows, the amounts at the customer
  // after the first submission, and those expected after the correction. The last list leaves out
  // item 32, which the test puts in front itself.
  it.each([
    ['none were handed over before', [{ id: 31 }], [{ id: 31, amtreturn: 3 }], [[0, 0]], [[0, 3]]],
    [
      'it concerns the first of two',
      [
        { id: 31, amtassign: 2 },
        { id: 33, amtassign: 3 },
      ],
      [
        { id: 31, amtassign: 1 },
        { id: 33, amtassign: 3 },
      ],
      [
        [0, 0],
        [2, 0],
        [3, 0],
      ],
      [
        [1, 0],
        [3, 0],
      ],
    ],
  ])('are corrected where they were booked when %s', async (_, first, changed, heard, corrected) => {
    // Both loads have the same type, so the type alone cannot tell their bookings apart. Item 32
    // is at the customer from the start and has to stay at 0, or a correction has hit the wrong
    // item.
    const loads = [cage(31, {}), cage(33, {})];
    await download(...loads, cage(32, atCustomer));
    const rows = await submit(flag, first);
    expect(amountsAtCustomer()).toEqual(heard);
    // The back end numbers what the device has booked.
    const booked = heard.slice(1).map(([amtdlv], index) => cage(40 + index, { ...atCustomer, amtdlv }));
    // The first entry of the heard amounts is item 32, so the rest are the device's own bookings.
    // In the second case they come back as item 40 with 2 and item 41 with 3.
    await download(...loads, cage(32, atCustomer), ...booked);
    // The rows returned by the first submission serve as the former state. Changing 2 to 1 must
    // lower item 40 by one, and the unchanged 3 must leave item 41 alone.
    await submit(flag, changed, {}, { before: { [flag]: true, [`${flag}_key`]: 'rows', rows } });
    expect(amountsAtCustomer()).toEqual([[0, 0], ...corrected]);
  });

  it('are found again when the back end numbers them while the form is open', async () => {
    await submit('formpi_loadcargoitems', [{ extid: 'D', id: 4, label: 'Box', amtloaded: 5 }]);
    // Read before the download, so the row below has the id from when the form was opened, while
    // the item has become number 41. Taking 2 of the 5 from it must leave 3.
    const id = cargoItems.getCargoItemByExtId('D')?.getKezId();
    await download(cage(41, { extid: 'D', amtopen: 5 }));
    await submit(flag, [{ id, extid: 'D', amtassign: 2 }]);
    expect(cargoItems.getCargoItemByExtId('D')?.amtopen).toBe(3);
  });
});

it('adds articles to the tour, takes goods back and corrects the stock', async () => {
  // The price has a decimal comma and becomes 7.5 for the whole position, not multiplied by the
  // amount of 2.
  const added = { material: 'Cement', matid: 5, amtord: 2, price: '7,5' };
  const [row] = (await submit('formpi_addorderitem', [added], {
    formpi_addorderitem_isalternative: true,
  })) as [{ posidx: string }];
  const item = orderItems.orderItems$.value.find(({ posidx }) => posidx === row.posidx);
  expect(item).toMatchObject({ amtord: 2, posValue: 7.5, isAlternativeArticle: true, isDrivingSale: false });

  const returned = { matid: 5, amtdlv: 1, unit: 'bag' };
  expect(
    await submit('formpi_unannoucedreturnorderitem', [returned], {
      formpi_unannoucedreturnorderitem_type: 'OITRT',
    }),
  ).toMatchObject([{ ...returned, newPosidx: expect.any(String) as string, assignedsjobid: 500 }]);

  // The second row corrects nothing and must not add an entry to the corrections.
  const items = [{ matid: 5, correction: 1, localStorageInfo: 'left' }, { matid: 5 }];
  await submit('formpi_stock_checklist', [{ items }]);
  // The submitted object is a stop here, so the correction belongs to the chosen tour, 9.
  expect(stock.stockCorrections$.value).toMatchObject([{ ref: 9, corrections: [{ matId: 5, amt: 1 }] }]);
  expect(orderItems.orderItems$.value[0]?.localStorageInfo).toBe('left');
});

it('corrects the load of the tour that was checked, though another one has begun', async () => {
  const flag = 'formpi_stock_checklist';
  const checked = (correction: number) => [{ items: [{ matid: 5, correction }] }];
  const before = { [flag]: true, [`${flag}_key`]: 'rows', rows: checked(1) };
  // The submitted object is tour 8 while tour 9 is the chosen one, so the correction must go by
  // the object. Of the 3, 1 was already in the former state, which leaves 2 to book.
  await submit(flag, checked(3), {}, { object: Tour.fromDto({ id: 8, label: 'T8' }), before });
  expect(stock.stockCorrections$.value).toMatchObject([{ ref: 8, corrections: [{ matId: 5, amt: 2 }] }]);
});
