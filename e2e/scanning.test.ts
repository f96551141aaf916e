/*
 * Holds codes before the simulated camera of a browser and scans them from the login page. The
 * first scan is cancelled and must leave no alert; the second fills in the server settings.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import { RunningApp } from './lib/app.ts';
import { holdBeforeCamera } from './lib/camera.ts';
import { enterLogin } from './lib/roads.ts';

let app: RunningApp;
before(async () => {
  app = await RunningApp.start();
});
after(() => app.close());

test('reads the server settings from a QR code with the camera of the browser', async () => {
  const { page } = await app.phone();
  await enterLogin(page, 'anybody', 'anything');
  const scan = page.getByRole('button', { name: 'Scan QR Code' });

  // A barcode and not a QR code: the dialog must stay open with it, so that there is something to
  // cancel.
  await holdBeforeCamera(page, '4006381333931', 'EAN13');
  await scan.click();
  const camera = page.getByRole('dialog', { name: 'Scan Barcode' });
  await camera.getByRole('button', { name: 'Cancel' }).click();
  await camera.waitFor({ state: 'detached' });
  assert.equal(await page.locator('ion-alert').count(), 0);

  const settings = { name: 'CUSTOM', host: 'https://example.org', port: '8443' };
  await holdBeforeCamera(page, JSON.stringify(settings), 'QRCode');
  await scan.click();
  await camera.waitFor({ state: 'detached' });
  // What stands in a field is a property and not text of the page, so the values are read there.
  // Host and port may be in any of the fields.
  await page.waitForFunction(({ host, port }) => {
    const entered = [...document.querySelectorAll('input')].map(({ value }) => value);
    return entered.includes(host) && entered.includes(port);
  }, settings);
});
