/*
 * Tests the load carrier service against a running back end and a device with storage. Many
 * expectations are checked again after a restart, which shows that the stored state agrees with
 * the published one. The later tests interleave bookings, `presync` and downloads, because that
 * order decides which side's amounts win. Amounts are compared as open, delivered and returned.
 */
import { type Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { DataDevice } from '../../../testing/data-device';
import { CargoItem } from '../../_model/cargo-item';
import { KEZObject } from '../../_model/kez-object';
import { RemoteAction } from '../../_model/remote-action';
import { CargoItemsZivadOervice } from './cargo-items-zivad-oervice';
import { CargoItemsModule } from './cargo-items.module';

const TOUR = { kezId: 9, objRef: 'kez/Tour' };
const J500 = new KEZObject(500, undefined, 'J500', 'kez/ServiceJob');
const type = (id: number) => ({ id, label: `Type ${id}` });
/**
 * A cage load on tour 9. `more` is spread last and so overrides any default, and an `id` placed
 * beside it makes the load a server record.
 */
const load = (amtopen: number, more = {}) => ({
  ...{ label: 'Cage', extid: 'RC', tour: { id: 9, label: 'T9' }, cargoitemtype: type(3) },
  ...{ amtdlv: 0, amtopen, amtreturn: 0 },
  ...more,
});

describe('CargoItemsZivadOervice', () => {
  let backend: Backend;
  let device: DataDevice;

  // The service has to be fetched anew after a restart, so tests must go on with the returned one.
  const restart = () => {
    device.restart();
    return device.get(CargoItemsZivadOervice);
  };
  const amounts = (items: CargoItem[]) =>
    items.map(({ amtopen, amtdlv, amtreturn }) => [amtopen, amtdlv, amtreturn]);

  beforeAll(async () => {
    backend = await startBackend();
  });

  // Each test gets its own device, while the back end is shared by all of them.
  beforeEach(() => {
    device = new DataDevice(backend, [CargoItemsModule]);
  });

  afterAll(() => backend.close());

  it('hands carriers from the vehicle to a customer and takes others back', async () => {
    const service = await restart();
    await service.updateCargoItems([{ id: 801, ...load(6) }]);
    const [cage] = service.getNotAssignedCargoItemByTourId(TOUR);
    // The vehicle goes from 6 to 6 - 2 + 3 = 7.
    await service.assignTourCargoItemtoSjob(cage, J500, undefined, 2, 3);
    // `cage` still says 6, but the booking starts from the stored 7 and leaves 6. The load of 4
    // further down then makes 10.
    await service.assignTourCargoItemtoSjob(cage, J500, undefined, 1, 0);
    // Without a job this must change nothing.
    await service.assignTourCargoItemtoSjob(cage, undefined, undefined, 1, 0);
    // Those at the customer do not count as the vehicle's.
    await service.createCargoItemForTour(load(4));
    // The first round checks the list in memory, the second what a restart reads back.
    for (const each of [service, await restart()]) {
      expect(amounts(each.getNotAssignedCargoItemByTourId(TOUR))).toEqual([[10, 0, 0]]);
      // Neither hand-over says what was booked before, so each has an item of its own.
      expect(amounts(each.getAllCargoItemsForServiceJob(J500.id))).toEqual([
        [0, 2, 3],
        [0, 1, 0],
      ]);
      // One item on the vehicle and two at the customer.
      expect(each.getAllCargoItemsOnTour(TOUR)).toHaveLength(3);
      expect(
        each.getReturnedCargoItemTypeAmountByTourId({ kezId: 3, objRef: 'kez/CargoItemType' }, TOUR),
      ).toBe(3);
    }
  });

  it('adds a load to that of the same type, also of types without a number', async () => {
    const service = await restart();
    // The amount given as text must be added as a number, not appended. The last two loads have no
    // external number and differ only by their type.
    const loads = [
      load(2),
      load('3' as never),
      load(1, { extid: undefined, cargoitemtype: type(5) }),
      load(5, { extid: undefined, cargoitemtype: type(4) }),
    ];
    // Loading everything twice gives 2 + 3 + 2 + 3 = 10 cages, 1 + 1 = 2 of type 5 and 5 + 5 = 10
    // of type 4.
    for (const each of [...loads, ...loads]) await service.createCargoItemForTour(each);
    expect(amounts((await restart()).cargoItems$.value)).toEqual([
      [10, 0, 0],
      [2, 0, 0],
      [10, 0, 0],
    ]);
  });

  it('begins an item for a type that the vehicle had none of', async () => {
    const service = await restart();
    // This item was never stored, so the booking starts from its own 0 and ends at 0 - 2 + 5 = 3.
    const cage = CargoItem.fromDto(load(0));
    await service.assignTourCargoItemtoSjob(cage, J500, undefined, 2, 5);
    expect(amounts(service.cargoItems$.value)).toEqual([
      [3, 0, 0],
      [0, 2, 5],
    ]);
    // Both items are new on the device, and their row ids must have reached the data bag.
    expect(service.cargoItems$.value.map(({ databag }) => databag?.['id'])).toEqual([1, 2]);
  });

  it('stores a changed item in place of the old one, and a new one beside it', async () => {
    const service = await restart();
    await service.updateCargoItems([{ id: 801, ...load(6) }]);
    const changed = service.cargoItems$.value[0]?.copy();
    if (changed) Object.assign(changed, { amtopen: 1 });
    await service.updateCargoItem(changed ?? CargoItem.fromDto({}));
    await service.createCargoItemFromDto(load(7));
    expect(amounts(service.cargoItems$.value)).toEqual([
      [1, 0, 0],
      [7, 0, 0],
    ]);
    // A reset drops what was begun on the device and leaves the server's item with its changed
    // amount; `clear` below removes that one too.
    await service.reset();
    expect(amounts(service.cargoItems$.value)).toEqual([[1, 0, 0]]);
    await service.clear();
    expect((await restart()).cargoItems$.value).toEqual([]);
  });

  it('lays the device’s amounts over the next download', async () => {
    let service = await restart();
    await service.updateCargoItems([{ id: 801, ...load(6) }]);
    const cage = service.cargoItems$.value[0]?.copy() ?? CargoItem.fromDto({});
    cage.amtreturn = 4;
    await service.updateCargoItem(cage);
    service = await restart();
    // The download says 0 returned, yet the 4 set on the device before the restart must still be
    // found in the data bag.
    await service.updateCargoItems([{ id: 801, ...load(6) }]);
    expect(service.cargoItems$.value[0]?.getValueFromDatabag('amtreturn')).toBe(4);
  });

  it('keeps what was booked through downloads until the server has heard of it', async () => {
    let service = await restart();
    // `presync` comes first because it draws the line: what is booked after it counts as
    // unreported for the update that follows.
    const download = async (...records: object[]) => {
      await service.presync();
      await service.updateCargoItems(records);
    };
    const types = () =>
      service.cargoItems$.value.map(({ cargoItemType, amtopen, amtdlv, amtreturn }) => [
        cargoItemType?.id.kezId,
        ...[amtopen, amtdlv, amtreturn],
      ]);
    const cages = { id: 801, ...load(6) };
    const pallets = { id: 802, ...load(4, { extid: 'P', cargoitemtype: type(4) }) };
    await download(cages, pallets);
    const loaded = load(5, { extid: 'B', cargoitemtype: type(5) });
    // Leaves 6 - 2 + 3 = 7 cages on the vehicle and an item with 2 delivered and 3 returned at the
    // job.
    await service.assignTourCargoItemtoSjob(service.cargoItems$.value[0], J500, undefined, 2, 3);
    await service.createCargoItemForTour(loaded);
    // As long as this request is unsent, the bookings above count as unreported.
    device.unsent$.next([new RemoteAction({ endpoint: 'dynform' })]);

    // Boxes and the item at the customer are the server's copies of the two bookings, under ids of
    // its own. The crates are really new.
    const boxes = { id: 803, ...loaded, amtopen: 5 };
    const atCustomer = { id: 804, ...load(0, { amtdlv: 2, amtreturn: 3, servicejob: { id: 500 } }) };
    const crates = { id: 805, ...load(9, { extid: 'K', cargoitemtype: type(6) }) };
    // Each row starts with the type, followed by the open, delivered and returned amounts.
    const booked = [
      [3, 7, 0, 0],
      [3, 0, 2, 3],
      [5, 5, 0, 0],
    ];
    // The second round shows that the bookings are still known as unreported after a restart. The
    // pallets have no booking and follow the server, from 4 to 1.
    for (const restarts of [false, true]) {
      if (restarts) service = await restart();
      await download(cages, { ...pallets, amtopen: 1 });
      expect(types()).toEqual([[4, 1, 0, 0], ...booked]);
    }
    // The copies of what was booked are no further load carriers; new ones of the server are.
    await download({ ...cages, amtopen: 7 }, boxes, atCustomer, crates);
    // The pallets are gone because the download no longer lists them.
    expect(types()).toEqual([[6, 9, 0, 0], ...booked]);

    // With nothing left to send, the next `presync` makes the earlier bookings count as reported,
    // so the server's records replace them. The load of type 7 is booked after it and therefore
    // stays.
    device.unsent$.next([]);
    await service.presync();
    await service.createCargoItemForTour(load(1, { extid: 'N', cargoitemtype: type(7) }));
    await service.updateCargoItems([{ ...cages, amtopen: 7 }, boxes, atCustomer]);
    const all = [
      [3, 7, 0, 0],
      [5, 5, 0, 0],
      [3, 0, 2, 3],
      [7, 1, 0, 0],
    ];
    expect(types()).toEqual(all);
    service = await restart();
    expect(types()).toEqual(all);
    // Nothing is unreported any more, so the device ends up with exactly what the server sends.
    await download(cages);
    expect(types()).toEqual([[3, 6, 0, 0]]);
  });

  // Both cases add up to the 3 handed over before `presync`, once as a single item and once split
  // up.
  it.each([
    ['one item', [3]],
    ['an item each', [2, 1]],
  ])('counts each hand-over once, though the back end has made %s of them', async (_title, amounts) => {
    const service = await restart();
    const cages = { id: 801, ...load(6) };
    await service.updateCargoItems([cages]);
    // Reads the first item anew on each call, as a booking puts a changed copy in its place.
    const handOver = (amount: number) =>
      service.assignTourCargoItemtoSjob(service.cargoItems$.value[0], J500, undefined, amount, 0);
    const delivered = () =>
      service.getAllCargoItemsForServiceJob(J500.id).reduce((sum, { amtdlv = 0 }) => sum + amtdlv, 0);
    await handOver(2);
    await handOver(1);
    await service.presync();
    // While the download is under way.
    await handOver(1);
    const atCustomer = amounts.map((amtdlv, index) => ({
      id: 810 + index,
      ...load(0, { amtdlv, servicejob: { id: 500 } }),
    }));
    // Only the last hand-over is unreported, but it keeps all cages at both places. So the
    // device's 6 - 2 - 1 - 1 = 2 open and 2 + 1 + 1 = 4 delivered hold, and the server's 3 are not
    // added.
    await service.updateCargoItems([{ ...cages, amtopen: 3 }, ...atCustomer]);
    expect([service.cargoItems$.value[0]?.amtopen, delivered()]).toEqual([2, 4]);
  });
});
