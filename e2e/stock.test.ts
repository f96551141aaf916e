/*
 * Takes one phone through a stock check and then a sale from the vehicle, both by scanning the
 * same article, and compares the screen with the records of the back end. It is a single chain of
 * steps: the check turns 6 in the vehicle into 5, the sale turns 5 into 3, and a last
 * synchronisation must leave that 3 alone. A step that is left out or moved therefore changes the
 * numbers all later ones expect.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { Page } from 'playwright-core';
import { FORM } from '../tools/backend/data/forms.ts';
import { TOUR } from '../tools/backend/data/tours.ts';
import { APP_FOR_TESTS, RunningApp } from './lib/app.ts';
import { assertInVehicle, scan } from './lib/goods.ts';
import { openForm, signIn, synchronise, whenIdle } from './lib/roads.ts';
import { untilFilled } from './lib/until.ts';

/**
 * Exists in the page, not here: the callback that uses it runs in the browser, and this line only
 * gives it a type.
 */
declare const startTour: (id: number) => Promise<void>;

const GLYCOL = 8009;

let app: RunningApp;
before(async () => {
  app = await RunningApp.start({}, APP_FOR_TESTS);
});
after(() => app.close());

const rowOf = (page: Page, article: string) => page.locator('app-row', { hasText: article });

async function submit(page: Page): Promise<void> {
  await whenIdle(page);
  await page.getByRole('button', { name: 'Submit' }).click();
  await page.locator('app-dyn-form').waitFor({ state: 'detached' });
}

test('checks the load and sells from the vehicle with scans, and the back end knows the same stock', async () => {
  const { page } = await app.phone();
  await signIn(app, page);
  await page.evaluate((id) => startTour(id), TOUR.delivery);
  await assertInVehicle(page, 'Glykol', 6);

  await page.getByRole('tab', { name: 'Tour' }).click();
  await page.getByText('kg: 424').waitFor();
  await openForm(page, FORM.stockCheck, 'kez/Tour');
  const glycol = rowOf(page, 'Glykol');
  const missing = glycol.getByLabel('Fehlt');
  // Six are expected, so five scans bring the missing ones from 6 down to 1. Waiting after each
  // scan keeps two scans from running into one another.
  for (const left of ['5', '4', '3', '2', '1']) {
    await scan(page, GLYCOL);
    await untilFilled(missing, left);
  }
  // The last one is not there.
  for (const row of await page.locator('app-row').all()) {
    await row.scrollIntoViewIfNeeded();
    await row.getByRole('checkbox').check();
  }
  await page.getByText('Unterschrift Lager').waitFor();
  await submit(page);
  await page.getByText('kg: 403').waitFor();
  await assertInVehicle(page, 'Glykol', 5);

  await page.getByRole('tab', { name: 'Stopps' }).click();
  // Its customer has nothing to pay.
  await page.locator('app-stop-menu app-data-list').first().getByRole('listitem').nth(2).click();
  await page.getByText('Verkauf ab Fahrzeug').click();
  // The locator from the stock check is looked up anew at each use, so here it finds the row of
  // the sale form.
  await glycol.waitFor();
  await whenIdle(page);
  await scan(page, GLYCOL);
  await scan(page, GLYCOL);
  // Four of them are in a box.
  const billed = glycol.getByLabel('Verrechnet');
  await untilFilled(billed, '8');
  await submit(page);
  await assertInVehicle(page, 'Glykol', 3);

  await app.received('dynform', 2);
  const items = app.backend.company.orderItems.filter(({ material }) => material.id === GLYCOL);
  const sold = items.filter(({ isdrivingsale }) => isdrivingsale);
  // Amounts are kept in boxes: two scans bill 8 pieces but deliver 2.
  assert.deepEqual(
    sold.map(({ amtdlv, servicejob }) => [amtdlv, servicejob !== undefined]),
    [[2, true]],
  );
  await page.locator('app-stop-detail ion-back-button').click();
  await synchronise(page);
  await whenIdle(page);
  await assertInVehicle(page, 'Glykol', 3);
});
