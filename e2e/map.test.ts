import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { Page } from 'playwright-core';
import { mapTile } from '../tools/backend/map-tile.ts';
import { APP_FOR_TESTS, RunningApp } from './lib/app.ts';
import { signIn } from './lib/roads.ts';

declare const openPage: (url: string) => Promise<boolean>;

const CUSTOMER = { id: 1003, name: 'Hotel Rheinblick' };
/** The one at that customer's. */
const STOP = { kezId: 402, objRef: 'kez/TourStop' };
const HERE = { latitude: 47.5601, longitude: 7.59 };

let app: RunningApp;
let page: Page;
before(async () => {
  app = await RunningApp.start({}, APP_FOR_TESTS);
  ({ page } = await app.phone());
  await page.context().grantPermissions(['geolocation']);
  await page.context().setGeolocation(HERE);
  const tile = mapTile(12, 2134, 1430);
  await page.route(/tiles/, (route) => route.fulfill({ contentType: 'image/png', body: tile }));
  await signIn(app, page);
});
after(() => app.close());

async function corrections(count: number) {
  for (;;) {
    const received = app.backend.actions.filter(({ endpoint }) => endpoint === 'updateposition');
    if (received.length >= count) return received.map(({ body }) => body);
    await page.waitForTimeout(100);
  }
}

test('shows where the customers of a stop are, and tells the server where one really is', async () => {
  const open = (url: string) => page.evaluate((address) => openPage(address), url);
  await open(`/feature/map?requestedObj=${encodeURIComponent(JSON.stringify(STOP))}`);
  const marker = page.getByTitle(CUSTOMER.name);
  await marker.click();
  await page.getByRole('button', { name: 'Overwrite with my position' }).click();
  const [taken] = await corrections(1);
  assert.deepEqual(
    { objid: taken?.objid, lat: taken?.lat, long: taken?.long, latitude: taken?.latitude },
    { objid: CUSTOMER.id, lat: HERE.latitude, long: HERE.longitude, latitude: String(HERE.latitude) },
  );

  await marker.click();
  await page.getByText('GD-Qual: manual input').waitFor();
  await page.locator('.leaflet-popup-close-button').click();
  for (const answer of ['Reset', 'Move']) {
    const from = await marker.boundingBox();
    assert(from);
    await page.mouse.move(from.x + 15, from.y + 15);
    await page.mouse.down();
    await page.mouse.move(from.x + 80, from.y + 100, { steps: 5 });
    await page.mouse.up();
    await page.locator('ion-alert').getByRole('button', { name: answer }).click();
    await page.locator('ion-alert').waitFor({ state: 'detached' });
  }
  const [, moved, ...others] = await corrections(2);
  assert.deepEqual(others, []);
  assert(Number(moved?.lat) < HERE.latitude && Number(moved?.long) > HERE.longitude);

  // The stop was the current one only for as long as its map was open.
  await page.locator('app-map ion-back-button').click();
  await page.locator('app-map').waitFor({ state: 'detached' });
  await open('/feature/map');
  await page.locator('.userPosition').waitFor();
  assert.equal(await marker.count(), 0);
});
