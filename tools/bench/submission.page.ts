/*
 * Measures what the booking of goods adds to the submission of a form. submitRows takes rows from
 * the order items of one tour, which must be in the app beforehand, and submits three kinds of
 * form: one that books nothing, one with deliveries and one with sales. submitForm builds, fills
 * and saves a new form each time and times only the submission.
 */
import type { EnvironmentInjector } from '@angular/core';
import { KEZObject } from '../../src/app/_model/kez-object';
import { DynForm } from '../../src/app/_model/dyn-form';
import { GeneralClientStateService } from '../../src/app/_services/client-state/general-client-state.service';
import { FormSessions } from '../../src/app/_services/dyn-forms/form-sessions';
import type { Values } from '../../src/app/_services/form-engine/controls/control-node';
import { OrderItemsService } from '../../src/app/_services/order-items/order-items.service';
import { StockService } from '../../src/app/_services/stock/stock.service';
import { whenReady } from './goods.page';
import { median, timed } from './measures.page';

const RUNS = 3;
const TOUR = { kezId: 1, objRef: 'kez/Tour' };
const text = (name: string) => `<field name="${name}" type="text"/>`;

/** How many milliseconds longer a form with so many rows of goods takes to submit than one that books nothing. */
export async function submitRows(injector: EnvironmentInjector, rows: number): Promise<number> {
  await whenReady(injector);
  await injector.get(StockService).whenLoaded();
  await injector.get(GeneralClientStateService).setTourId(TOUR);
  const goods = injector.get(OrderItemsService).getOrderItemsByTourId(TOUR);
  // Ordered goods belong to a job, the others are the load of the tour. The name in amount becomes
  // the member that holds the quantity. If the tour has fewer such items than asked for, the list
  // is shorter.
  const rowsOf = (isOrdered: boolean, amount: string): Values[] =>
    goods
      .filter(({ servicejob }) => Boolean(servicejob) === isOrdered)
      .slice(0, rows)
      .map(({ posidx, label, material }) => ({
        ...Object.fromEntries(Array.from({ length: 8 }, (_, column) => [`column${column}`, label])),
        matid: material?.getKezId(),
        posidx,
        [amount]: 1,
      }));
  const submit = async (flag: string, value: unknown): Promise<number> => {
    const times: number[] = [];
    // Four submissions, of which the first only warms up and is dropped.
    for (let run = 0; run <= RUNS; run++) times.push(await submitForm(injector, flag, value));
    return median(times.slice(1));
  };
  const plain = await submit('unused', 'A remark');
  const delivered = await submit('formpi_orderitems_checklist', [{ orderitems: rowsOf(true, 'amtdlv') }]);
  const sold = await submit('formpi_drivingsales', rowsOf(false, 'drivingsale'));
  // The slower kind counts: 50 for plain, 80 for delivered and 65 for sold give 30.
  return Math.max(delivered, sold) - plain;
}

async function submitForm(injector: EnvironmentInjector, flag: string, value: unknown): Promise<number> {
  // Always 20 fields, whatever the flag, so that the forms differ in what they book and not in
  // size.
  const names = ['rows', flag, `${flag}_key`, ...Array.from({ length: 17 }, (_, index) => `text${index}`)];
  const formdata = `<form>${names.map(text).join('')}</form>`;
  const form = DynForm.fromDto({ id: 17, label: 'Goods', name: 'Goods', expiration: 'REQUEST', formdata });
  const object = new KEZObject(1, undefined, 'Stop', 'kez/Branch');
  const session = await injector.get(FormSessions).open({ form, targetRef: 'kez/Branch', object });
  // The key member names the field that holds the goods, here rows.
  session.group.patch({ rows: value, [flag]: true, [`${flag}_key`]: 'rows' });
  await session.save();
  return timed(() => session.submit());
}
