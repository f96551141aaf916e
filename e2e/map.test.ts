/*
 * Drives the map of a stop against a test server: a customer's marker can be set to the user's
 * position or dragged, and a customer without coordinates gets a place by a tap. Each change has
 * to reach the server as a position report. Both tests share one page and one server, and the
 * second counts on the reports of the first, so they must run in this order. The server's data and
 * the browser's position are prepared before the sign-in.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { Page } from 'playwright-core';
import { appParameters } from '../tools/backend/data/parameters.ts';
import { mapTile } from '../tools/backend/map-tile.ts';
import { APP_FOR_TESTS, RunningApp } from './lib/app.ts';
import { signIn } from './lib/roads.ts';

declare const openPage: (url: string) => Promise<boolean>;

const CUSTOMER = { id: 1003, name: 'Hotel Rheinblick' };
const CUSTOMER_WITHOUT_PLACE = { id: 1007, name: 'Schulhaus Gründen' };
const STOP = { ofCustomer: 402, ofCustomerWithoutPlace: 404 };
const HERE = { latitude: 47.5601, longitude: 7.59 };

let app: RunningApp;
let page: Page;
before(async () => {
  app = await RunningApp.start({}, APP_FOR_TESTS);
  // The server loses this customer's coordinates before the phone signs in, so the app never gets
  // to know a place for it.
  const unknown = app.backend.company.branches.find(({ id }) => id === CUSTOMER_WITHOUT_PLACE.id);
  Object.assign(unknown ?? {}, { validlatitude: undefined, validlongitude: undefined });
  // The browser of a test tells its position once, and no newer one.
  Object.assign(appParameters, { 'kezmc.location.maxage': 600_000 });
  // The parentheses are needed: a statement that begins with a brace would be read as a block.
  ({ page } = await app.phone());
  await page.context().grantPermissions(['geolocation']);
  await page.context().setGeolocation(HERE);
  const tile = mapTile(12, 2134, 1430);
  // One image answers every request for a tile, whatever part of the map it asks for, so no map
  // server is needed.
  await page.route(/tiles/, (route) => route.fulfill({ contentType: 'image/png', body: tile }));
  await signIn(app, page);
});
after(() => app.close());

const open = (url: string) => page.evaluate((address) => openPage(address), url);

function openMapOf(kezId: number) {
  const requested = JSON.stringify({ kezId, objRef: 'kez/TourStop' });
  return open(`/feature/map?requestedObj=${encodeURIComponent(requested)}`);
}

async function goBack(): Promise<void> {
  await page.locator('app-map ion-back-button').click();
  await page.locator('app-map').waitFor({ state: 'detached' });
}

test('shows where the customers of a stop are, and tells the server where one really is', async () => {
  await openMapOf(STOP.ofCustomer);
  const marker = page.getByTitle(CUSTOMER.name);
  await marker.click();
  await page.getByRole('button', { name: 'Overwrite with my position' }).click();
  // The report carries the latitude twice, as a number in `lat` and as text in `latitude`: 47.5601
  // and "47.5601".
  const [{ body: taken }] = await app.received('updateposition');
  assert.deepEqual(
    { objid: taken.objid, lat: taken.lat, long: taken.long, latitude: taken.latitude },
    { objid: CUSTOMER.id, lat: HERE.latitude, long: HERE.longitude, latitude: String(HERE.latitude) },
  );

  await marker.click();
  await page.getByText('GD-Qual: manual input').waitFor();
  await page.locator('.leaflet-popup-close-button').click();
  // The same drag twice: the first is taken back in the alert, the second is confirmed. The box is
  // measured anew each time, because the marker may have moved.
  for (const answer of ['Reset', 'Move']) {
    const from = await marker.boundingBox();
    assert(from);
    await page.mouse.move(from.x + 15, from.y + 15);
    await page.mouse.down();
    // From 15 pixels inside the marker's box to 80 right and 100 down, so it travels 65 to the
    // east and 85 to the south. The steps in between make it a drag with several mouse moves.
    await page.mouse.move(from.x + 80, from.y + 100, { steps: 5 });
    await page.mouse.up();
    await page.locator('ion-alert').getByRole('button', { name: answer }).click();
    await page.locator('ion-alert').waitFor({ state: 'detached' });
  }
  // The first report is that of the overwriting. A drag that was reset but reported all the same
  // would make a third. South means a smaller latitude, east a greater longitude.
  const [, moved, ...others] = await app.received('updateposition', 2);
  assert.deepEqual(others, []);
  assert(Number(moved?.body.lat) < HERE.latitude && Number(moved?.body.long) > HERE.longitude);

  // The stop was the current one only for as long as its map was open.
  await goBack();
  await open('/feature/map');
  // Counting does not wait, so the map has to be ready before the absence of a marker means
  // anything.
  await page.locator('.userPosition').waitFor();
  assert.equal(await marker.count(), 0);
  // An alert about a zoom that the map did not survive would lie over the next one.
  await page.evaluate(zoomToTheEnd);
  await goBack();
});

test('gives a customer without coordinates the place that the user taps', async () => {
  await openMapOf(STOP.ofCustomerWithoutPlace);
  await page.locator('.userPosition').waitFor();
  await page.locator('.map-area').click({ position: { x: 120, y: 600 } });
  await page.getByRole('button', { name: `Set ${CUSTOMER_WITHOUT_PLACE.name} to this position` }).click();
  await page.getByTitle(CUSTOMER_WITHOUT_PLACE.name).waitFor();
  // Two reports came from the test before, so this one is the third and last.
  const placed = (await app.received('updateposition', 3)).at(-1);
  assert.equal(placed?.body.objid, CUSTOMER_WITHOUT_PLACE.id);
});

/** Runs in the browser. */
function zoomToTheEnd(): void {
  const button = document.querySelector<HTMLElement>('.leaflet-control-zoom-out');
  if (!button?.isConnected) return;
  button.click();
  // One tap per frame until the button is disabled by nothing but its removal: it goes on after
  // `evaluate` has returned, and so the map is closed in the middle of a zoom. Once the button has
  // left the document, the chain ends.
  requestAnimationFrame(zoomToTheEnd);
}
