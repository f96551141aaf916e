/*
 * Measures a table of delivered goods: how fast it opens with many rows, and how fast it follows
 * typing. openRows makes up jobs and items, lets two services hand them out, and opens a form with
 * a single checklist field; typeInRows then types into the table that this left on the page, so it
 * needs openRows first.
 */
import type { EnvironmentInjector } from '@angular/core';
import { OrderItem } from '../../src/app/_model/order-item';
import { Servicejob } from '../../src/app/_model/servicejob';
import { OrderItemsService } from '../../src/app/_services/order-items/order-items.service';
import { ServicejobsService } from '../../src/app/_services/servicejobs/servicejobs.service';
import { openForm } from './form.page';
import { whenReady } from './goods.page';
import { median } from './measures.page';
import { nextFrame } from './opening.page';

/**
 * The lists run in parallel by position: the fifth column is amtdlv, labelled Delivered, aligned
 * right and the one that is required.
 */
const FIELD = `<field type="orderitemschecklist" name="items" showSjobGroupHeader="true"
  fieldNames="checked,mat.extid,mat.name,amtord,amtdlv,amtbillingdlv,posvalue,reclamation,note,showformular"
  fieldTypes="checked,label,label,label,amtdlv,amtbillingdlv,posvalue,reclamation,text,showformular"
  fieldLabels="OK,No.,Article,Ordered,Delivered,Billed,Price,Recl.,Remark,fx"
  fieldAlignments="center,right,left,right,right,right,right,center,left,center"
  fieldRequired="false,false,false,false,true"
  reclamationFieldNames="reason,posvaluereduction,info,photo"
  reclamationFieldTypes="selectreason,posvaluereduction,text,photo"
  reclamationFieldLabels="Reason,Reduction,Note,Photo" reclamationFieldAlignments="left,right,left,center" />`;

/** Milliseconds until the first rows of a delivery to so many jobs are on the screen. */
export async function openRows(injector: EnvironmentInjector, rows: number, groups: number): Promise<number> {
  await whenReady(injector);
  const jobs = Array.from({ length: groups }, (_, job) =>
    Servicejob.fromDto({ id: job + 1, label: `J${500 + job} Bakery ${job}` }),
  );
  // Items for one group: 600 rows in 20 groups make 30. A fraction is cut off, so 100 rows in 3
  // groups show only 99.
  const items = Array.from({ length: rows / groups }, (_, index) =>
    OrderItem.fromDto({
      id: index + 1,
      label: `Article ${index}`,
      material: { id: index + 1, label: `Article ${index}` },
      amtord: 1 + (index % 40),
      posvalue: 1.25,
    }),
  );
  // In place of a download for each number of rows.
  injector.get(ServicejobsService).getServiceJobsForTourStopId = () => jobs;
  // Both replacements ignore the id they are asked for, so each job shows the same items. They
  // stay in place for the life of the services.
  injector.get(OrderItemsService).getOrderItemsByServicejobId = () => items;
  const stored = jobs.map(({ id }) => ({
    sjobid: id.kezId,
    orderitems: items.map((item, index) => ({
      oiid: item.id.kezId,
      checked: index % 7 === 3,
      reclamation: index === 2,
    })),
  }));
  // The key has to be the name of the field in FIELD.
  return openForm(injector, FIELD, { items: stored });
}

/** Milliseconds until a typed digit is on the screen. */
export async function typeInRows(): Promise<number> {
  const cell = document.querySelector<HTMLInputElement>('app-cell input[type=number]');
  if (!cell) throw new Error('No table is open');
  cell.focus();
  const runs: number[] = [];
  for (let digit = 1; digit < 10; digit++) {
    await nextFrame();
    const start = performance.now();
    cell.value = String(digit);
    // Setting the value from code fires no event, so the form would not notice the digit.
    cell.dispatchEvent(new Event('input', { bubbles: true }));
    // The frame's callback runs before painting; the timeout set in it runs after the frame, when
    // the digit can be seen.
    await new Promise<void>((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
    runs.push(performance.now() - start);
  }
  return median(runs);
}
