/*
 * Follows a job's photos on the smallest display with doubled type: fetching one, viewing it,
 * deleting it from the device and leaving the gallery. The same tile serves throughout, and
 * whether it holds an `img` tells whether the photo is on the device.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { Page } from 'playwright-core';
import { APP_FOR_TESTS, RunningApp, SMALLEST_DISPLAY } from './lib/app.ts';
import { assertFits } from './lib/layout.ts';
import { signIn } from './lib/roads.ts';

const JOB = 'Heizverteiler montieren';

let app: RunningApp;
let page: Page;
before(async () => {
  app = await RunningApp.start({}, APP_FOR_TESTS);
  // Taken once for the whole file, which works because this phone is never restarted.
  ({ page } = await app.phone('en-GB', { display: SMALLEST_DISPLAY }));
  await signIn(app, page);
});
after(() => app.close());

test('the photos of a job are fetched, looked at and deleted from the device', async () => {
  await page.locator('app-homescreen').getByText('Aufträge', { exact: true }).click();
  await page.locator('app-servicejob-select-component .row').filter({ hasText: JOB }).first().click();
  // A long press: a short one takes new photos.
  await page.locator('app-object-menu').getByText('Fotos', { exact: true }).click({ delay: 800 });
  const gallery = page.locator('app-photo-gallery');
  await gallery.getByRole('heading', { name: new RegExp(`^Photos of .*${JOB}`) }).waitFor();
  const tile = gallery.getByRole('button', { name: 'Heizkreise' });
  // The first tap fetches the photo and the second, further down, opens the viewer. Without the
  // wait for the image between them, the second could come too early.
  await tile.click();
  await tile.locator('img').waitFor();
  await assertFits(page, 'the gallery');

  await tile.click();
  const viewer = page.locator('app-photo-view-modal-component');
  await viewer.locator('.swiper-slide-active img').waitFor();
  await viewer.getByRole('button', { name: 'Delete' }).click();
  // Deleting leaves the viewer open on the same photo, now with an offer to download it again.
  await viewer.getByRole('button', { name: 'Download the photo' }).waitFor();
  await viewer.getByRole('button', { name: 'Close' }).click();
  await viewer.waitFor({ state: 'detached' });
  // The tile itself stays; only its picture goes.
  await tile.locator('img').waitFor({ state: 'detached' });

  const days = await gallery.getByRole('heading', { level: 2 }).allInnerTexts();
  // More than one heading of the second level shows that the photos are split into groups.
  assert.ok(days.length > 1);
  await gallery.getByRole('button', { name: 'Back' }).click();
  await gallery.waitFor({ state: 'detached' });
});
