/*
 * Checks the arithmetic of goods, from single order items up to the stock that sums them, and then
 * cargo items and deliveries. The three records below are shared fixtures: 10 pieces without a
 * job, 4 meant for job 500, and 3 for that job already delivered. Tests spread or combine them, so
 * a changed number moves the expected amounts in several tables.
 */
import { CargoItem } from './cargo-item';
import { Material } from './material';
import { MaterialDelivery } from './material-delivery';
import { OrderItem, OrderItemType } from './order-item';
import { Stock, StockItem, StockPlace } from './stock';

const LOAD = { amtord: 10 };
const RESERVED = { amtord: 4, servicejob: { id: 500 } };
const DELIVERED = { amtord: 3, amtdlv: 3, servicejob: { id: 500 } };

describe('an order item', () => {
  // Pieces for a job are not for sale while nothing is delivered; once 1 of 4 is, the other 3 are
  // free. Amounts may come as text with a decimal comma: 4 less "2,5" leaves 1.5, and 10 less
  // "12,5" stops at 0. A return counts the other way round, so 2 taken back are 2 in the vehicle.
  it.each([
    [LOAD, 10, 10],
    [RESERVED, 0, 4],
    [DELIVERED, 0, 0],
    [{ ...RESERVED, amtdlv: 1 }, 3, 3],
    [{ ...LOAD, amtdlv: '12,5' }, 0, 0],
    [{ ...RESERVED, amtdlv: '2,5' }, 1.5, 1.5],
    [{ amtord: 0, amtdlv: 2, type: OrderItemType.RETURN }, 0, 2],
  ])('of %j has %d for sale and %d in the vehicle', (record: object, free, remaining) => {
    const item = OrderItem.fromDto(record);
    expect([item.getAmtFree, item.amtRemaining]).toEqual([free, remaining]);
  });

  // `weightkilos` covers the whole ordered amount: 250 for 10 pieces is 25 each. Only the total is
  // rounded: 2 of 3 pieces left weigh 6.67.
  it.each([
    [{ weightkilos: 250, amtord: 10 }, 25, 250],
    [{ weightkilos: 10, amtord: 3, amtdlv: 1 }, 10 / 3, 6.67],
    [{ weightkilos: 7 }, 7, 7],
    [{ amtord: 3 }, 0, 0],
  ])('of %j weighs %d each, %d together', (record, each, together) => {
    const item = OrderItem.fromDto(record);
    expect([item.getWeightOfArticle(), item.getCurrentWeight()]).toEqual([each, together]);
  });

  // The padding makes texts sort like numbers, with 7 before 10.
  it.each([
    ['7', '7'.padStart(30, '0')],
    [7, '7'.padStart(30, '0')],
    ['A-7', 'A-7'],
    [undefined, undefined],
  ])('at position %s sorts as %s', (posidx, sortkey) => {
    expect(OrderItem.fromDto({ posidx } as object).sortingAttribute).toBe(sortkey);
  });

  it('shows what the device knows over the download, unless that is nothing', () => {
    const record = { amtdlv: 1, isdrivingsale: true };
    // A local `false` or 0 does not replace the downloaded value.
    const item = OrderItem.fromDto(record, { amtdlv: 3, isdrivingsale: false, localStorageInfo: 'left' });
    expect([item.amtdlv, item.isDrivingSale, item.localStorageInfo]).toEqual([3, true, 'left']);
    expect(OrderItem.fromDto({ amtdlv: 1 }, { amtdlv: 0 }).amtdlv).toBe(1);
  });

  it('belongs to a job only when that has an id', () => {
    expect(OrderItem.fromDto({ servicejob: { label: 'none' } }).servicejob).toBeUndefined();
  });
});

describe('an article of the stock', () => {
  const item = (orderItems: object[], correction?: number) =>
    new StockItem({
      label: 'Cement',
      material: Material.fromDto({ id: 5 }),
      orderItems: orderItems.map((record) => OrderItem.fromDto(record)),
      correction,
    });

  // In the first row 10 + 0 + 0 are free, 10 + 4 + 3 were there initially and 10 + 4 + 0 remain.
  // The correction lowers all but the initial amount. The last row needs rounding, since 0.1 + 0.2
  // is not exactly 0.3 in floating point.
  it.each([
    [[LOAD, RESERVED, DELIVERED], undefined, [10, 17, 14, 14]],
    [[LOAD, RESERVED, DELIVERED], 2, [8, 17, 12, 12]],
    [[LOAD, { amtdlv: 3, type: 'OITRT' }, { amtdlv: 3, type: 'OITDP' }], undefined, [10, 10, 13, 10]],
    [[{ amtord: 0.1 }, { amtord: 0.2 }], undefined, [0.3, 0.3, 0.3, 0.3]],
  ])('of %j less %s has the amounts %j', (orderItems, correction, amounts) => {
    const stocked = item(orderItems, correction);
    expect([
      stocked.getAmtFree(),
      stocked.getAmtInitial(),
      stocked.amtRemaining,
      stocked.amtRemainingWithoutReturnOrderItems,
    ]).toEqual(amounts);
  });

  it('leaves out alternative articles and sales where it is asked to', () => {
    const stocked = item([
      LOAD,
      { amtord: 5, isalternativearticle: true },
      { amtord: 2, isdrivingsale: 'true' },
    ]);
    // 10 + 2 without the alternative article; the second flag also drops the sale of 2.
    expect([
      stocked.getAmtFree(true),
      stocked.getAmtInitial(true),
      stocked.getAmtInitial(true, true),
    ]).toEqual([12, 12, 10]);
  });

  it('is found by its place and material', () => {
    const stocked = item([LOAD]);
    const stock = new Stock([new StockPlace(Stock.localAppStockId, 'AppStock', [stocked])]);
    // A separate object with equal contents, so the lookup cannot rely on identity.
    const material = { kezId: 5, objRef: 'kez/Material' };
    expect(stock.getAppStockPlace()?.getStockItemForMaterialId(material)).toBe(stocked);
    expect(stock.getStockPlaceForId(Stock.localAppStockId)).toBeUndefined();
  });
});

it('a cargo item keeps the device’s amounts in the data bag, beside those of the download', () => {
  const item = CargoItem.fromDto({ amtreturn: 1, servicejob: { id: 0 } }, undefined, {
    amtreturn: 4,
    amtdlv: 0,
  });
  expect([item.amtreturn, item.getValueFromDatabag('amtreturn'), item.servicejob]).toEqual([1, 4, undefined]);
  // Setting `returnamt` writes both places, which ends the difference between 1 and 4.
  item.returnamt = 2;
  expect([item.amtreturn, item.databag?.['amtreturn']]).toEqual([2, 2]);
});

it.each([
  [{ deliverydate: 0, ispreliminarydeliverydate: true }, '*', 'warning', 'calendar-xmark'],
  [{}, '', 'success', 'calendar-check'],
])('a delivery of %j shows "%s" in the colour %s', (record, prefix, color, icon) => {
  const delivery = MaterialDelivery.fromDto(record);
  expect([delivery.preliminaryPrefix, delivery.preliminaryColorCode, delivery.preliminaryIcon]).toEqual([
    prefix,
    color,
    icon,
  ]);
  // Date 0 must count as a date. Its day depends on the time zone, 31.12.1969 or 01.01.1970, so
  // the pattern fixes only the century.
  expect(delivery.deliveryDateFormated).toEqual(
    'deliverydate' in record ? expect.stringMatching(/^\d\d.\d\d.19/) : undefined,
  );
});
