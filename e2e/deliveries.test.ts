/*
 * Delivers a job with a long list of articles, by scanning, by typing an amount and with a
 * complaint, and then finishes it after the phone was killed. The articles are added at the back
 * end before the phone signs in, so that it gets them from the start. The stock in the vehicle is
 * compared before and after, and the amounts at the back end at the end.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import { FORM } from '../tools/backend/data/forms.ts';
import { referenceTo } from '../tools/backend/data/reference.ts';
import { APP_FOR_TESTS, type Phone, RunningApp } from './lib/app.ts';
import { assertInVehicle, scan } from './lib/goods.ts';
import { createPhoto } from './lib/photos.ts';
import { signIn, whenIdle } from './lib/roads.ts';
import { arriveAtFirstStop, fillInFinish, openStops, takeOver } from './lib/tours.ts';
import { untilFilled } from './lib/until.ts';

const JOB = 5101;
const DESCALER = 8008;
const ARTICLES = 300;

let app: RunningApp;
let phone: Phone;

before(async () => {
  app = await RunningApp.start({}, APP_FOR_TESTS);
  const { orderItems, articles, nextId } = app.backend.company;
  const ordered = orderItems.find(({ servicejob }) => servicejob?.id === JOB);
  assert.ok(ordered);
  // Those of the catalogue that no other job has.
  for (let id = 8101; id < 8101 + ARTICLES - 1; id++) {
    const article = articles.get(id);
    if (!article) break;
    const posidx = String(id);
    // The copy takes over the ordered amount, so the added articles are ordered in the same number
    // as the one copied. A new id and position keep the items apart.
    orderItems.push({
      ...ordered,
      id: nextId(),
      label: article.label,
      material: referenceTo(article),
      posidx,
    });
  }
  phone = await app.phone();
  await signIn(app, phone.page);
});
after(() => app.close());

const delivered = (article: number) =>
  app.backend.company.orderItems.find(
    ({ servicejob, material }) => servicejob?.id === JOB && material.id === article,
  )?.amtdlv;

test('delivers many articles with scans, another amount and a complaint, and the stock is right', async () => {
  const { page } = phone;
  await takeOver(page, 'Basel');
  await assertInVehicle(page, 'Entkalker 10 l', 12);
  await arriveAtFirstStop(page);
  await page.getByText('Lieferschein').click();
  const rowOf = (article: string) => page.locator('app-order-items-form-field app-row', { hasText: article });
  const descaler = rowOf('Entkalker 10 l');
  await descaler.waitFor();
  await whenIdle(page);
  // Each scan has to raise the amount by one. Waiting for the new number before the next scan
  // shows that none is lost or counted twice.
  for (const count of ['1', '2', '3']) {
    await scan(page, DESCALER);
    await untilFilled(descaler.getByLabel('Geliefert'), count);
  }
  // The fourth scan reaches the ordered amount, and the row then has to be ticked without a tap.
  await scan(page, DESCALER);
  await descaler.getByRole('checkbox', { checked: true }).waitFor();

  await rowOf('Kupferrohr 15 mm').getByLabel('Geliefert').fill('1');
  const broken = rowOf('Kupferrohr 18 mm');
  await broken.getByRole('switch').click();
  await broken.locator('ion-select').click();
  await page.locator('ion-popover').getByText('Beschädigt').click();
  // The complaint adds fields to the row; the remark must still be wide enough to write in.
  const remark = await broken.getByLabel('Bemerkung').boundingBox();
  assert.ok(remark && remark.width > 300, 'squeezes the remark');
  const chooser = page.waitForEvent('filechooser');
  await broken.getByRole('button', { name: 'Foto' }).click();
  await page.locator('ion-action-sheet').getByRole('button', { name: 'Camera' }).click();
  await (await chooser).setFiles({ name: 'a.jpg', mimeType: 'image/jpeg', buffer: await createPhoto(page) });
  await broken.locator('img').waitFor();
  await page.getByRole('button', { name: 'Save' }).click();
  await page.locator('app-dyn-form').waitFor({ state: 'detached' });

  // The saved form has to outlast the end of the app. From here on phone.page is read anew, as the
  // constant page still holds what was there before.
  await phone.kill();
  await phone.switchOn();
  await phone.page.getByRole('tab', { name: 'Stopps' }).click();
  await openStops(phone.page).first().click();
  await (await fillInFinish(phone.page, { Empfänger: 'Meier' })).click();
  await openStops(phone.page).first().getByText('Hotel Rheinblick').waitFor();
  // The 12 from the start less the 4 that were scanned.
  await assertInVehicle(phone.page, 'Entkalker 10 l', 8);

  await app.received('tourjobend');
  const forms = await app.received('dynform', 3);
  const note = forms.find(({ body }) => body['dynformid'] === FORM.deliveryNote);
  assert.match(JSON.stringify(note?.body), /"reasonlabel":"Beschädigt"/);
  // Articles that nobody touched count as delivered in full with 4, like the one scanned four
  // times; just the one with the typed amount stays at 1.
  assert.deepEqual([DESCALER, 8101, 8102, 8103].map(delivered), [4, 4, 1, 4]);
});
