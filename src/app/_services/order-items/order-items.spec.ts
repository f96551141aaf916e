/*
 * Runs the order item service on a test device against a backend that is started once for all
 * tests. Each test has a new device, whose storage outlives `restart`, while the service it
 * returns has to read its items again. Many tests therefore check both the service that made a
 * change and a restarted one: the first shows the list in memory, the second what was stored.
 * Items of the server come in by `updateOrderItems`, those of the device by
 * `updateOrCreateOrderItem`.
 */
import { type Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { DataDevice } from '../../../testing/data-device';
import { AppParameter } from '../../_model/app-parameter';
import type { Databag } from '../../_model/kez-object';
import { OrderItem } from '../../_model/order-item';
import { AppParameterZivadOervice } from '../app-parameter/app-parameter-zivad-oervice';
import { OrderItemsZivadOervice } from './order-items-zivad-oervice';
import { OrderItemsModule } from './order-items.module';

const T9 = { id: 9, label: 'T9' };
/** Of its own each time: an item keeps its record. */
const cement = (more = {}) => ({ label: 'Cement', material: { id: 5, label: 'Cement' }, tour: T9, ...more });

describe('OrderItemsZivadOervice', () => {
  let backend: Backend;
  let device: DataDevice;

  // The parameters go straight into `appParameters$`, where the service reads them each time it
  // makes a position.
  async function restart(parameters?: Databag): Promise<OrderItemsZivadOervice> {
    device.restart();
    if (parameters)
      (await device.get(AppParameterZivadOervice)).appParameters$.next(new AppParameter(parameters));
    return device.get(OrderItemsZivadOervice);
  }

  const positions = ({ orderItems$ }: OrderItemsZivadOervice) =>
    orderItems$.value.map(({ posidx }) => posidx);

  beforeAll(async () => {
    backend = await startBackend();
  });

  beforeEach(() => {
    device = new DataDevice(backend, [OrderItemsModule]);
  });

  afterAll(() => backend.close());

  // In the first row "10" lacks the prefix, so the default start of 10000 decides. In the third
  // the start is text and "app7" lies below it, so 100 decides.
  it.each([
    [undefined, ['10'], 'app10001'],
    [{ startat: 100 }, ['app100', 'app103', 'appx', 'app'], 'app104'],
    [{ startat: '100' }, ['app7'], 'app101'],
    [{ startat: 5, prefix: '' }, ['10', 'app99'], '11'],
  ])('with the parameters %j and positions %j the next one is %s', async (parameters, posidxs, next) => {
    const entries = Object.entries(parameters ?? {});
    const service = await restart(
      Object.fromEntries(entries.map(([name, value]) => [`kezmc.orderitems.posidx.generate.${name}`, value])),
    );
    // Belongs to another tour and must not count; otherwise the rows with the prefix "app" would
    // go on with "app20001".
    const others = [cement({ id: 99, posidx: 'app20000', tour: { id: 8 } })];
    await service.updateOrderItems([
      ...posidxs.map((posidx, id) => cement({ id: id + 1, posidx })),
      ...others,
    ]);
    expect((await service.updateOrCreateOrderItem(OrderItem.fromDto(cement()))).posidx).toBe(next);
  });

  it('gives items that are made at once positions of their own, and keeps a given one', async () => {
    const service = await restart();
    // All three bookings are under way together, yet the two without a position must not both get
    // "app10001".
    await Promise.all(
      [cement(), cement({ posidx: 'mine' }), cement()].map((record) =>
        service.updateOrCreateOrderItem(OrderItem.fromDto(record)),
      ),
    );
    expect(positions(service)).toEqual(['app10001', 'mine', 'app10002']);
    expect(positions(await restart())).toEqual(['app10001', 'mine', 'app10002']);
  });

  it('lets an item of the device go over into the copy that comes back', async () => {
    let service = await restart();
    await service.updateOrCreateOrderItem(OrderItem.fromDto(cement({ amtdlv: 3, localStorageInfo: 'left' })));
    await service.updateOrCreateOrderItem(OrderItem.fromDto(cement({ amtdlv: 1 })));
    // The server still says 1 where the device has booked 3. The 3 must win, since it has not been
    // reported.
    const copy = { id: 701, posidx: 'app10001', amtdlv: 1, amtord: 8 };
    // The two rounds take different ways. In the first, the own item goes over into 701; in the
    // second, 701 is already an item of the server and its unreported amount has to survive the
    // next download.
    for (let download = 0; download < 2; download++) {
      await service.updateOrderItems([cement({ ...copy })]);
      // The array takes the old service before the assignment replaces it, so both are checked and
      // the next round goes on with the restarted one.
      for (const each of [service, (service = await restart())])
        expect(
          each.orderItems$.value.map((item) => [
            item.id.kezId,
            item.posidx,
            item.amtdlv,
            item.localStorageInfo,
          ]),
        ).toEqual([
          [701, 'app10001', 3, 'left'],
          [undefined, 'app10002', 1, undefined],
        ]);
    }
  });

  it('finds items by their job and tour, and by an id that was text', async () => {
    const service = await restart();
    await service.updateOrderItems([
      cement({ id: 1, posidx: '10' }),
      cement({ id: 2, posidx: '20', servicejob: { id: 4 } }),
      cement({ id: 3, posidx: '10', tour: undefined, servicejob: { id: '4' } }),
    ]);
    const ids = (items: OrderItem[]) => items.map(({ id }) => id.kezId);
    const job = (kezId?: number) =>
      ids(service.getOrderItemsByServicejobId({ kezId, objRef: 'kez/ServiceJob' }));
    // Job 4 finds item 2 but not item 3, whose job id is the text "4". An id without a number
    // finds item 1, which has no job, and no id at all finds nothing.
    expect([job(4), job(), ids(service.getOrderItemsByServicejobId(undefined))]).toEqual([[2], [1], []]);
    const tour = { kezId: 9, objRef: 'kez/Tour' };
    expect(ids(service.getOrderItemsByTourId(tour))).toEqual([1, 2]);
    // Item 3 has no tour, and still a tour id without a number must not find it.
    expect(ids(service.getOrderItemsByTourId({ objRef: 'kez/Tour' }))).toEqual([]);
    expect(service.getOrderItemByPosIdxAndTourId('20', tour)?.id.kezId).toBe(2);
    expect(service.getOrderItemById({ kezId: '3' as never, objRef: 'kez/OrderItem' })?.id.kezId).toBe(3);
  });

  it('fills in where goods lie, only where that is not known', async () => {
    const service = await restart();
    await service.updateOrderItems([
      cement({ id: 1, localStorageInfo: 'front' }),
      cement({ id: 2 }),
      cement({ id: 3, material: { id: 6 } }),
    ]);
    // The article is given as text and the items hold it as the number 5; they must match all the
    // same.
    await service.updateOrderItemStorageInfos([{ info: 'left', matId: '5' }]);
    for (const each of [service, await restart()])
      expect(
        each.orderItems$.value.map(({ id, localStorageInfo }) => [id.kezId, localStorageInfo]).sort(),
      ).toEqual([
        [1, 'front'],
        [2, 'left'],
        [3, undefined],
      ]);
  });

  it('keeps its own items when it is cleared, and those of the server when it is reset', async () => {
    let service = await restart();
    const fill = async () => {
      await service.updateOrderItems([cement({ id: 1, posidx: '10' })]);
      await service.updateOrCreateOrderItem(OrderItem.fromDto(cement({ posidx: 'own' })));
    };
    await fill();
    // Empties the list in memory as well. That the own item is still stored shows only after the
    // restart.
    await service.clear();
    expect(positions(service)).toEqual([]);
    service = await restart();
    expect(positions(service)).toEqual(['own']);
    // The clearing took the server's item, so it is sent again for `reset` to have one to keep.
    await service.updateOrderItems([cement({ id: 1, posidx: '10' })]);
    await service.reset();
    expect(positions(service)).toEqual(['10']);
  });
});
