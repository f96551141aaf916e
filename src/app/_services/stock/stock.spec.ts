/*
 * Checks the stock of a tour against a test backend, with the real services for order items,
 * materials and downloads. beginDay starts the app, loads the catalogue and the day, and then
 * chooses tour and stop, on which bookings without explicit jobs depend. The tests book, download
 * and restart in between, and compare the rows of the stock or the order items with what was
 * expected. The unsent actions of the device stand for bookings that the back end has not heard of
 * yet.
 */
import { TestBed } from '@angular/core/testing';
import { type Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { DayDevice } from '../../../testing/day-device';
import { randomNumbers } from '../../../testing/random-numbers';
import { AppParameter } from '../../_model/app-parameter';
import { OrderItemType } from '../../_model/order-item';
import { RemoteAction } from '../../_model/remote-action';
import { AppParameterZivadOervice } from '../app-parameter/app-parameter-zivad-oervice';
import { GeneralClientStateService } from '../client-state/general-client-state.service';
import { APILevel } from '../communication/api-level';
import { MaterialsZivadOervice } from '../materials/materials-zivad-oervice';
import { OrderItemsZivadOervice } from '../order-items/order-items-zivad-oervice';
import { DbPersistenceService } from '../persistence/db-persistence.service';
import { JobDownloadService } from '../servicejobs/job-download.service';
import { StockZivadOervice } from './stock-zivad-oervice';

const TOUR = { kezId: 9, objRef: 'kez/Tour' };
const STOP = { kezId: 91, objRef: 'kez/TourStop' };
/**
 * The last entry is the placeholder. A test that needs a catalogue without it cuts it off.
 */
const MATERIALS = [
  { id: 5, label: 'Cement', unit: 'bag' },
  { id: 6, label: 'Sand', unit: 'bag' },
  { id: 1, label: 'Unknown article', isplaceholdermaterial: true },
];
/**
 * The stop has one job of each kind, so sales have to end up at 500 and returns at 501.
 */
const DAY = {
  tours: [{ id: 9, label: 'T9', status: 30 }],
  tourStops: [{ id: 91, label: 'Stop', tour: { id: 9 }, sjidlist: '500_501' }],
  jobs: [
    {
      id: 501,
      label: 'Back',
      status: 20,
      tour: { id: 9 },
      tourstop: { id: 91 },
      isreturntransporttype: true,
    },
    { id: 500, label: 'Delivery', status: 20, tour: { id: 9 }, tourstop: { id: 91 } },
  ],
};

/** An order item as the back end knows it. */
interface Item {
  id: number;
  posidx: string;
  mat: number;
  job?: number | undefined;
  ord: number;
  dlv?: number;
  type?: string;
  /**
   * Lets a test add further members, such as weightkilos, which recordOf passes on unchanged.
   */
  [member: string]: unknown;
}

/**
 * Items without a job get no servicejob and so belong to the load of the vehicle. Those with one
 * are what that job ordered.
 */
const recordOf = ({ mat, job, ord, dlv, ...item }: Item) => ({
  ...item,
  label: `Article ${mat}`,
  material: { id: mat, label: `Article ${mat}` },
  tour: { id: 9, label: 'T9' },
  servicejob: job && { id: job, label: `J${job}` },
  amtord: ord,
  amtdlv: dlv,
});

describe('the stock of a tour', () => {
  let backend: Backend;
  let device: DayDevice;

  // Also serves as the restart in the middle of a test: the services are new, while what the
  // device has stored is read again. Callers must go on with the app that it returns.
  async function start() {
    device.restart();
    (await device.get(AppParameterZivadOervice)).appParameters$.next(
      new AppParameter({ 'kezmc.mode.jobsource': 3 }),
    );
    const app = {
      state: await device.get(GeneralClientStateService),
      materials: await device.get(MaterialsZivadOervice),
      orderItems: await device.get(OrderItemsZivadOervice),
      stock: await device.get(StockZivadOervice),
      download: TestBed.inject(JobDownloadService),
    };
    // Creating the service must not publish a stock, as it would be worked out without the
    // catalogue.
    expect(app.stock.stock$.value).toBeUndefined();
    await app.stock.whenLoaded();
    return app;
  }
  type App = Awaited<ReturnType<typeof start>>;

  async function download({ download: jobs }: App, items: readonly Item[]): Promise<void> {
    // Replaces the former answer completely, so each download brings exactly the given items.
    backend.switches.set('*', { body: { ...DAY, orderitems: items.map(recordOf) } });
    await jobs.presync();
    await jobs.sync(APILevel.APILEVEL);
    await jobs.postsync();
  }

  async function beginDay(items: readonly Item[], materials = MATERIALS): Promise<App> {
    const app = await start();
    backend.switches.set('*', { body: { materials } });
    // The catalogue comes before the items, which would otherwise be unknown articles.
    await app.materials.sync();
    await download(app, items);
    await app.state.setTourId(TOUR);
    await app.state.setTourStopId(STOP);
    return app;
  }

  // Pairs of label and remaining amount, or an empty list while there is no stock.
  const rowsOf = ({ stock }: App) =>
    (stock.stock$.value?.getAppStockPlace()?.stockItems ?? []).map((item) => [item.label, item.amtRemaining]);
  const posidxOf = ({ orderItems }: App) => orderItems.orderItems$.value.map(({ posidx }) => posidx);

  beforeAll(async () => {
    backend = await startBackend();
  });

  beforeEach(() => {
    backend.reset();
    device = new DayDevice(backend);
  });

  afterAll(() => backend.close());

  // Plays 60 random events and keeps a second, much simpler count beside the app. After each event
  // both must agree, whether it was a sale, a return, a correction, a download or a restart. The
  // seed makes a failing run repeatable.
  it.each([1, 2, 3])('is what a simple count says, whatever happens on the way (%i)', async (seed) => {
    const random = randomNumbers(seed);
    // Per article, 40 pieces are free load and 25 are ordered by job 500, which gives the 65 that
    // the count starts with.
    const known: Item[] = [5, 6].flatMap((mat, index) => [
      { id: 701 + index, posidx: `${mat}0`, mat, ord: 40 },
      { id: 711 + index, posidx: `${mat}1`, mat, ord: 25, job: 500 },
    ]);
    const amounts = new Map([
      [5, 65],
      [6, 65],
    ]);
    let app = await beginDay(known);
    /** The reports of what happened since lie in the outbox. */
    let heard = structuredClone(known);
    // Acts as if the outbox had been sent: the back end now knows everything and nothing is left
    // to send.
    const transmit = () => {
      heard = structuredClone(known);
      device.unsent$.next([]);
    };
    const changeAmount = (mat: number, by: number) => amounts.set(mat, (amounts.get(mat) ?? 0) + by);
    // The list starts with four items, so the first learned one gets 804, clear of the ids above.
    const learn = (item: Omit<Item, 'id'>) => known.push({ ...item, id: 800 + known.length } as Item);

    for (let event = 0; event < 60; event++) {
      const mat = 5 + random(2);
      const amt = 1 + random(3);
      const posidx = `${mat}${random(2)}`;
      const item = known.find((one) => one.posidx === posidx);
      const what = random(7);
      // Sales take three of the seven outcomes and happen only if enough is left of the item.
      // Otherwise nothing is booked and the count stays as it is.
      if (what < 3 && item && item.ord - (item.dlv ?? 0) >= amt) {
        // For outcome 0 the amount is passed as text, as a form may do.
        const [sale] = await app.stock.itemsSold([{ amt: what ? amt : `${amt}`, posidx, tourId: TOUR }]);
        changeAmount(mat, -amt);
        // Goods that a job had ordered bring no sale in the answer, those from the load bring one.
        expect(Boolean(sale)).toBe(!item.job);
        if (sale?.newPosIdx) {
          // Mirrors the booking: the load loses ordered pieces, and the new item has nothing but
          // delivered ones.
          item.ord -= amt;
          learn({ posidx: sale.newPosIdx, mat, job: sale.assignedSjobId, ord: 0, dlv: amt });
        } else item.dlv = (item.dlv ?? 0) + amt;
      } else if (what === 3) {
        const row = { rowidx: 0, amtdlv: amt, matId: mat, type: OrderItemType.RETURN };
        const [taken] = await app.stock.addUnannouncedReturnItems([row]);
        // Goods that are taken back lie in the vehicle and add to its stock, although they are
        // booked as delivered.
        changeAmount(mat, amt);
        learn({
          ...{ posidx: taken?.newPosIdx ?? '', mat, job: taken?.assignedSjobId, ord: 0, dlv: amt },
          type: OrderItemType.RETURN,
        });
      } else if (what === 4) {
        await app.stock.correctMaterial([{ amt: 1, matId: `${mat}` }]);
        changeAmount(mat, -1);
      } else if (what === 5) {
        // Half of the downloads come while bookings are still unsent. The list of the back end is
        // then out of date and must not undo them.
        if (random(2)) transmit();
        await download(app, heard);
      } else if (what === 6) app = await start();
      // Puts an action into the outbox, as a form that reports the booking would.
      if (what < 4) device.unsent$.next([new RemoteAction({ endpoint: 'dynform' })]);

      // The event and its kind are compared too, so that a failure shows at which step it
      // occurred.
      expect({ event, what, rows: rowsOf(app).sort() }).toEqual({
        ...{ event, what },
        rows: [5, 6].map((each) => [`Article ${each}`, amounts.get(each)]),
      });
    }
    // Once the back end has heard everything, its list replaces the device's own: the same
    // positions, and no item that exists only locally.
    transmit();
    await download(app, heard);
    expect(posidxOf(app).sort()).toEqual(known.map(({ posidx }) => posidx).sort());
    expect(app.orderItems.orderItems$.value.filter((item) => item.isLocal())).toEqual([]);
  });

  // A delivered amount of 0 after a correction looks like an item that was not touched. The device
  // must still prefer it to the 20 of the back end while the report is unsent.
  it('keeps what was corrected to nothing until the back end has heard of it', async () => {
    const items: Item[] = [
      { id: 701, posidx: '10', mat: 5, ord: 40 },
      { id: 702, posidx: '20', mat: 5, ord: 25, job: 500 },
      { id: 703, posidx: '30', mat: 6, ord: 0, job: 501, type: OrderItemType.RETURN },
      { id: 704, posidx: '40', mat: 5, ord: 0, job: 500 },
    ];
    // The back end's view after the first booking: 20 delivered on every item but the load at
    // position 10.
    const heard = items.map((item) => (item.posidx === '10' ? item : { ...item, dlv: 20 }));
    let app = await beginDay(items);
    const delivered = () => app.orderItems.orderItems$.value.map(({ amtdlv = 0 }) => amtdlv);
    // Books on an ordered item, on a sale made before and on a return made before. With newPosidx,
    // the latter two change existing items and create none.
    const book = async (amt: number) => {
      await app.stock.itemsSold([
        { amt, posidx: '20', tourId: TOUR },
        { amt, posidx: '10', newPosidx: '40', tourId: TOUR },
      ]);
      const row = { rowidx: 0, matId: 6, type: OrderItemType.RETURN };
      await app.stock.addUnannouncedReturnItems([{ ...row, amtdlv: amt, newPosidx: '30' }]);
    };
    await book(20);
    await download(app, heard);
    // Takes back the same amount, so 20 − 20 leaves 0 on the three items.
    await book(-20);
    device.unsent$.next([new RemoteAction({ endpoint: 'dynform' })]);
    // Two rounds, each with a restart, show that the zeros outlast repeated downloads and are
    // stored as well.
    for (let downloads = 0; downloads < 2; downloads++) {
      await download(app, heard);
      expect(delivered()).toEqual([0, 0, 0, 0]);
      app = await start();
      expect(delivered()).toEqual([0, 0, 0, 0]);
    }
    device.unsent$.next([]);
    await download(app, items);
    expect(delivered()).toEqual([0, 0, 0, 0]);
  });

  it('sells from the load to the delivery at the stop', async () => {
    const app = await beginDay([{ id: 701, posidx: '10', mat: 5, ord: 10, weightkilos: 250 }]);
    // The first two rows lack newPosidx and so become two separate items. The third names a
    // position that does not exist and has no entry in the answer.
    const sales = await app.stock.itemsSold([
      { amt: 3, posidx: '10', tourId: TOUR, isDrivingSale: true },
      { amt: 2, posidx: '10', tourId: TOUR },
      { amt: 2, posidx: 'gone', tourId: TOUR },
    ]);
    expect(sales).toEqual([
      { posIdx: '10', newPosIdx: 'app10001', assignedSjobId: 500 },
      { posIdx: '10', newPosIdx: 'app10002', assignedSjobId: 500 },
    ]);
    // The load keeps 10 − 3 − 2 = 5 pieces, and at 25 kg each they weigh 125. The item next to it
    // is the first sale, of 3.
    const [load, sold] = app.orderItems.orderItems$.value;
    expect([load?.amtord, load?.getCurrentWeight(), sold?.amtdlv, sold?.isDrivingSale]).toEqual([
      5,
      125,
      3,
      true,
    ]);
  });

  it('shows each article that the catalogue lacks by itself', async () => {
    const app = await beginDay([
      { id: 701, posidx: '10', mat: 7, ord: 10 },
      { id: 702, posidx: '20', mat: 7, ord: 4 },
      { id: 703, posidx: '30', mat: 5, ord: 1 },
      { id: 704, posidx: '40', mat: 5, ord: 2 },
    ]);
    // Both items of article 7 stand alone, although they share an id, because the catalogue lacks
    // it. Those of article 5 are added up to 1 + 2 = 3.
    expect(rowsOf(app)).toEqual([
      ['Article 7', 10],
      ['Article 7', 4],
      ['Article 5', 3],
    ]);
    expect(app.stock.stock$.value?.stockPlaces[0]?.stockItems[0]?.material?.label).toBe('Unknown article');
  });

  it('stays as it was when one of its bookings fails, and when their transaction is taken back', async () => {
    // Without the placeholder, taking back the unknown article 77 must fail.
    const app = await beginDay([{ id: 701, posidx: '10', mat: 5, ord: 10 }], MATERIALS.slice(0, 2));
    const before = [rowsOf(app), posidxOf(app)];
    const taken = (matId: number) => ({ rowidx: 0, amtdlv: 1, matId, type: OrderItemType.RETURN });
    // The first row is fine by itself. It must vanish together with the second one, which throws.
    await expect(app.stock.addUnannouncedReturnItems([taken(5), taken(77)])).rejects.toThrow('no article');
    // Both bookings succeed within the outer transaction, and the error after them takes
    // everything back.
    const submission = TestBed.inject(DbPersistenceService).transaction(async (within) => {
      await app.stock.itemsSold([{ amt: 3, posidx: '10', tourId: TOUR }], within);
      await app.stock.correctMaterial([{ amt: 1, matId: 5 }], within);
      throw new Error('The form was not sent');
    });
    await expect(submission).rejects.toThrow('not sent');
    // Looks at the running app and at a restarted one, so neither the memory nor the storage may
    // have kept anything.
    for (const each of [app, await start()]) expect([rowsOf(each), posidxOf(each)]).toEqual(before);
  });

  it('books goods without a number under the placeholder, named by the comment', async () => {
    const app = await beginDay([]);
    // The decimal comma is read as well, so '2,5' becomes 2.5.
    await app.stock.addUnannouncedReturnItems([
      { rowidx: 3, amtdlv: '2,5', comment: 'Old pump', unit: 'pcs', type: OrderItemType.RETURN },
    ]);
    // The stock names the goods after the material, here the placeholder. The comment appears only
    // as the label of the order item.
    expect(rowsOf(app)).toEqual([['Unknown article', 2.5]]);
    const [item] = app.orderItems.orderItems$.value;
    expect([item?.label, item?.servicejob?.id.kezId, item?.unit]).toEqual(['Old pump', 501, 'pcs']);
  });

  it('weighs what is missing like the article', async () => {
    const app = await beginDay([{ id: 701, posidx: '10', mat: 5, ord: 10, weightkilos: 250 }]);
    await app.stock.correctMaterial([
      { amt: 2, matId: 5 },
      { amt: 1, matId: '5' },
      { amt: 4, matId: 6 },
    ]);
    // One piece weighs 250 / 10 = 25 kg, and 2 + 1 are missing, which makes 75. Article 6 has no
    // order item and adds nothing.
    expect(app.stock.getCorrectionWeight(app.orderItems.getOrderItemsByTourId(TOUR))).toBe(75);
    expect(app.stock.stockCorrections$.value[0]?.corrections[0]).toEqual({ amt: 3, matId: 5 });
    await app.stock.reset();
    // After a restart all 10 pieces are back, so the reset has also emptied the storage.
    expect(rowsOf(await start())).toEqual([['Article 5', 10]]);
  });
});
