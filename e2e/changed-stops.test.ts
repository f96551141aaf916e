/*
 * Changes a stop at the back end while the phone is working on it, and checks which jobs a
 * delivery covers. One job joins before the form that finishes the delivery is opened, another
 * while it is open. The first has to go out with this delivery, the second has to wait for another
 * visit to the same stop. Amounts are read straight from the data of the back end, which addJob
 * changes too.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { Page } from 'playwright-core';
import { FORM } from '../tools/backend/data/forms.ts';
import { referenceTo } from '../tools/backend/data/reference.ts';
import { APP_FOR_TESTS, type Phone, RunningApp } from './lib/app.ts';
import { signIn, whenIdle } from './lib/roads.ts';
import { arriveAtFirstStop, fillInFinish, openStops, takeOver } from './lib/tours.ts';

/**
 * Exists in the page of the app, not in Node, so it can be called only inside a function given to
 * evaluate.
 */
declare const runAction: (action: object) => Promise<void>;

const FIRST = 5101;
const DESCALER = 8008;

let app: RunningApp;
let phone: Phone;

before(async () => {
  app = await RunningApp.start({}, APP_FOR_TESTS);
  phone = await app.phone();
  await signIn(app, phone.page);
});
after(() => app.close());

/** The office adds a job with two canisters to the first stop, and the phone hears of it. Gives its id. */
async function addJob(page: Page): Promise<number> {
  const { jobs, tourStops, orderItems, nextId } = app.backend.company;
  const first = jobs.find(({ id }) => id === FIRST);
  const stop = tourStops.find(({ id }) => id === first?.tourstop?.id);
  const item = orderItems.find(({ servicejob }) => servicejob?.id === FIRST);
  assert.ok(first && stop && item);
  const id = nextId();
  // The copy keeps the reference to the tour stop, which is what ties the new job to the same
  // place.
  const job = { ...first, id, label: `Job ${id}`, accountingnumber: String(id), status: 20 };
  jobs.push(job);
  // The stop names its jobs in one text with underscores between the ids, so a job with the id
  // 6001 adds "_6001" at the end.
  stop.sjidlist += `_${id}`;
  orderItems.push({
    ...item,
    id: nextId(),
    servicejob: referenceTo(job),
    posidx: String(id),
    amtord: 2,
    amtdlv: 0,
  });
  // Evaluate waits for the promise of the action, so addJob returns after it has settled.
  await page.evaluate(() => runAction({ type: 'action', target: 'sync', params: { silent: 'true' } }));
  return id;
}

/**
 * Gives undefined when the job has no such item, which the comparisons below tell apart from a
 * delivered amount of 0.
 */
const delivered = (job: number) =>
  app.backend.company.orderItems.find(
    ({ servicejob, material }) => servicejob?.id === job && material.id === DESCALER,
  )?.amtdlv;

test('delivers what was entered though a job joins, and that job at the next visit', async () => {
  const { page } = phone;
  await takeOver(page, 'Basel');
  await arriveAtFirstStop(page);
  await page.getByText('Lieferschein').click();
  await page.locator('app-order-items-form-field').getByLabel('Geliefert').first().fill('1');
  await page.getByLabel('Bemerkung').last().fill('3 broken');
  await page.getByRole('button', { name: 'Save' }).click();
  await page.locator('app-dyn-form').waitFor({ state: 'detached' });
  await whenIdle(page);
  const second = await addJob(page);

  const submit = await fillInFinish(page, { Empfänger: 'Meier' });
  // The form for the finish is open already, so this job must not be part of what is submitted
  // next.
  const third = await addJob(page);
  await submit.click();
  await page.locator('app-stop-detail').waitFor({ state: 'detached' });
  const [end] = await app.received('tourjobend');
  assert.equal(end.body['jobidstr'], `${FIRST},${second}`);
  const forms = await app.received('dynform');
  const sent = (id: number) => JSON.stringify(forms.find(({ body }) => body['dynformid'] === id)?.body);
  assert.match(sent(FORM.deliveryNote), /"remark":"3 broken"/);
  assert.match(sent(FORM.deliveryFinish), /"receiver":"Meier"/);
  // The first job has the 1 that was entered. The second, for which nothing was entered, counts as
  // delivered in full with its 2, and the third is untouched at 0.
  assert.deepEqual([FIRST, second, third].map(delivered), [1, 2, 0]);

  await whenIdle(page);
  await arriveAtFirstStop(page);
  await (await fillInFinish(page, { Empfänger: 'Weber' })).click();
  await openStops(page).first().getByText('Hotel Rheinblick').waitFor();
  // The second report names the third job alone; a job delivered at the first visit must not be
  // reported again.
  assert.equal((await app.received('tourjobend', 2))[1]?.body['jobidstr'], String(third));
  assert.deepEqual([FIRST, second, third].map(delivered), [1, 2, 2]);
});
