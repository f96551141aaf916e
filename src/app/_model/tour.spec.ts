/*
 * Builds tours, stops and jobs from bare records and checks what they derive: values known on the
 * device, counts, weights, time windows and payment. The services that `Tour` asks are replaced by
 * object literals with the one method needed. Cars and jobs are looked up through the module-wide
 * `objectResolver`, which one group swaps for a small list and puts back afterwards.
 */
import { objectResolver, setObjectResolver } from '../_util/functions/label-format';
import { Car, MANAGEDDEVICE_STATUS } from './car';
import { Servicejob } from './servicejob';
import { Tour, TourGPSStatus } from './tour';
import { TourStop } from './tour-stop';

const at = (time: string) => new Date(`2024-03-05T${time}`).getTime();
const job = (members: object) => Servicejob.fromDto(members);

describe('a tour', () => {
  it('shows what the device knows better, except for nothing', () => {
    const record = { id: 9, status: 15, takenover: false, gpsStatus: TourGPSStatus.STATUS_STARTED };
    // The 0 for `gpsStatus` must not replace the record's 10, whereas 30 and true replace 15 and
    // false.
    const tour = Tour.fromDto(record, { status: 30, takenover: true, gpsStatus: 0, cardPaymentDone: false });
    expect([tour.status, tour.takenover, tour.gpsStatus, tour.cardPaymentDone]).toEqual([
      30,
      true,
      10,
      false,
    ]);
    tour.status = 40;
    expect(tour.databag).toMatchObject({ status: 40, takenover: true });
  });

  it.each([
    [undefined, undefined],
    [{ id: '', label: 'T' }, undefined],
    [{ id: 7, label: 'T' }, 7],
  ])('with the trailer %j has the trailer %s', (trailer, id) => {
    expect(Tour.fromDto({}, undefined, { trailer }).trailer?.id.kezId).toBe(id);
  });

  it('counts the stops with work left, and its weight', () => {
    const stops = [91, 92, 93].map((id) => TourStop.fromDto({ id }));
    // Stop 91 has finished work only, 92 an open job beside a finished one, 93 none, and the last
    // job has no stop, which leaves one open stop.
    const jobs = [
      job({ status: 40, tourstop: { id: 91 }, weightkilos: 100 }),
      job({ status: 20, tourstop: { id: 92 }, weightkilos: '2.5' }),
      job({ status: 40, tourstop: { id: 92 } }),
      job({ status: 20 }),
    ];
    const tour = Tour.fromDto({ id: 9 });
    expect(
      tour.getOpenTourStopsCount(
        { getTourStopsByTourId: () => stops },
        { getServiceJobsForTourId: () => jobs },
      ),
    ).toBe(1);
    // The 100 belongs to a finished job; the open ones weigh '2.5', as text, and nothing.
    expect(tour.getOpenJobsWeight({ getServiceJobsForTourId: () => jobs })).toBe(2.5);
    const items = [{ getCurrentWeight: () => 10 }, { getCurrentWeight: () => 5.5 }];
    const types = new Map([[3, { selfWeightKilos: 20 }]]);
    const cargoOf = (id: number) => ({ cargoItemType: Tour.fromDto({ id }) });
    // 10 + 5.5 for the items, 20 for the cargo of type 3, 0 for the unknown type 4 and for the one
    // without a type, less a correction of 2, one per item: 33.5.
    expect(
      tour.getCurrentTourFreightWeight(
        { getOrderItemsByTourId: () => items },
        { getNotAssignedCargoItemByTourId: () => [cargoOf(3), cargoOf(4), {}] },
        { getCargoItemTypeById: (id) => types.get(id?.kezId ?? 0) },
        { getCorrectionWeight: (corrected) => corrected.length },
      ),
    ).toBe(33.5);
  });
});

describe('a tour and its stops, with what is loaded', () => {
  const before = objectResolver;
  const loaded = [
    Car.fromDto({ id: 3, defaultmanageddevicestatus: MANAGEDDEVICE_STATUS.OK }),
    job({ id: 12 }),
    job({ id: 34, cashing: 'true' }),
  ];

  beforeAll(() =>
    setObjectResolver({
      ...before,
      getObject: ({ kezId, objRef }) => loaded.find(({ id }) => id.kezId === kezId && id.objRef === objRef),
    }),
  );
  afterAll(() => setObjectResolver(before));

  it.each([
    [{ car: { id: 3 } }, true],
    [{ car: { id: 4 } }, false],
    [{ car: {} }, false],
    [{}, false],
  ])('%j has a car that reports its way: %s', (members, expected) => {
    // Car 4 has an id but is not loaded; the last two cases have no id to look up.
    expect(Tour.fromDto(members).hasActiveManagedDevice).toBe(expected);
  });

  it.each([
    ['12_34', [12, 34], true, 'CREDIT'],
    ['34', [34], true, 'CASH'],
    ['99_12', [99, 12], false, ''],
    [undefined, [], false, ''],
  ])('a stop with the jobs %j', (sjidlist, ids, needsCashing, code) => {
    const stop = TourStop.fromDto({ id: 1 }, { sjidlist });
    expect(stop.servicejobIds).toEqual(ids.map((kezId) => ({ kezId, objRef: 'kez/ServiceJob' })));
    expect(stop.branchIds).toEqual([]);
    expect(stop.needsCashing).toBe(needsCashing);
    // `code &&` keeps the empty string for a stop whose first job is not loaded or that has no
    // jobs.
    expect(stop.cashingTranslationKey).toBe(code && `PAGE.SERVICEJOB-DETAIL.CASHINGCODE.${code}`);
  });
});

it('a stop is open from the first to the last time of its jobs, and shows each note once', () => {
  const stop = TourStop.fromDto({ id: 1 });
  const jobs = [
    job({ arrivalearliest: at('08:00'), arrivallatest: at('12:00'), additionalinfotext: 'A' }),
    job({ arrivalalternativeearliest: at('07:30'), additionalinfotext: '' }),
    job({ additionalinfotext: 'A' }),
    job({ additionalinfotext: 'B' }),
  ];
  expect(stop.calculateDeliveryWindow(jobs)).toBe('07:30 - 12:00');
  // Without the first job there is a start, 07:30, but no end, so no window results.
  expect(stop.calculateDeliveryWindow(jobs.slice(1))).toBeUndefined();
  expect(stop.fetchDeliveryNotes(jobs)).toBe('A<br>B');
});
