/*
 * Signs a form, adds a photo and a row, kills the phone and checks that all of it is still there
 * and arrives at the back end. A second test opens the same form and the signature pad on the
 * smallest display. Both draw the same line through one helper, and its known size allows the
 * first test to check how the picture was cut.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { Page } from 'playwright-core';
import { FORM } from '../tools/backend/data/forms.ts';
import { APP_FOR_TESTS, RunningApp, SMALLEST_DISPLAY } from './lib/app.ts';
import { assertFits } from './lib/layout.ts';
import { openForm, signIn, whenIdle } from './lib/roads.ts';
import { until } from './lib/until.ts';

/**
 * Provided by the page of the app, and asked there whether the stored form contains a text.
 */
declare const isInForm: (text: string) => Promise<boolean>;

let app: RunningApp;

before(async () => {
  app = await RunningApp.start({}, APP_FOR_TESTS);
});
after(() => app.close());

/** A line from one corner of a box to the other. */
async function draw(page: Page): Promise<void> {
  const canvas = page.locator('app-signature canvas');
  await page.locator('ion-modal.show-modal').waitFor();
  await whenIdle(page);
  // The button can be pressed only once there is a signature, which makes it the sign that a
  // stroke was taken.
  const good = page.getByRole('button', { name: 'good' });
  // The writing area takes a hand as soon as the pad has come to rest.
  await until('there is a signature', async () => {
    if (await good.isEnabled()) return true;
    // Measured again for each try, since the pad may have moved. The line then runs over 100 by 50
    // pixels, at the same place within the canvas.
    const { x, y } = (await canvas.boundingBox()) ?? { x: 0, y: 0 };
    await page.mouse.move(x + 30, y + 20);
    await page.mouse.down();
    await page.mouse.move(x + 130, y + 70);
    await page.mouse.up();
    return false;
  });
  await good.click();
}

async function pickPhoto(page: Page): Promise<void> {
  // Listens before the tap, as the chooser may open at once.
  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'Take photo' }).last().click();
  // A picture of the page itself serves as the photo, so no file is needed.
  await (await chooser).setFiles({ name: 'a.png', mimeType: 'image/png', buffer: await page.screenshot() });
}

test('keeps signatures, photos and rows when the phone dies, and sends them', async () => {
  const phone = await app.phone();
  await signIn(app, phone.page);
  await openForm(phone.page, FORM.deviceCheck);
  await phone.page.getByLabel('Serial number').fill('A7');
  await phone.page.getByLabel('Amount').fill('2');
  await pickPhoto(phone.page);
  await phone.page.getByRole('img', { name: 'Pictures' }).waitFor();
  await phone.page.getByRole('button', { name: 'Sign', exact: true }).last().click();
  await draw(phone.page);
  await phone.page.getByRole('button', { name: 'Save signature' }).click();
  await phone.page.getByRole('img', { name: 'Customer' }).waitFor();
  // The signature is on the screen before it is kept for good. Killing the phone earlier would
  // test chance, not storage.
  await until('the signature is stored', () => phone.page.evaluate(() => isInForm('#file:signatures/')));

  await phone.kill();
  await phone.switchOn();
  await phone.page.getByRole('tab', { name: 'Start' }).waitFor();
  // The same form has to come back with what was entered, not as an empty one.
  await openForm(phone.page, FORM.deviceCheck);
  await phone.page.getByRole('img', { name: 'Customer' }).waitFor();
  await phone.page.getByRole('button', { name: 'Submit' }).click();
  await phone.page.locator('app-dyn-form').waitFor({ state: 'detached' });

  const { customer_invertedimage: signature, devices, ...others } = await app.receivedForm();
  const [{ pictures, ...device }] = devices as [Record<string, unknown>];
  // The contents of the photo have to arrive; a mere reference that begins with "#file:" would not
  // match.
  assert.match(String((pictures as unknown[])[0]), /^(iVBOR|\/9j\/)/);
  assert.deepEqual(device, { collapsed: false, serial: 'A7' });
  assert.deepEqual(others['visitors'], []);
  // The total is 2 times 12,5, which makes 25. It is sent as a number, while amount and price stay
  // the texts of their fields, and the footer sums up just the total.
  assert.deepEqual(others['parts'], {
    header: { part: 'Artikel', amount: 'Menge', price: 'Preis', total: 'Total' },
    rows: [{ part: 'Filter', amount: '2', price: '12,5', total: 25 }],
    footer: { part: 'Summe', amount: null, price: null, total: 25 },
  });
  assert.deepEqual([others['customer'], others['customer_feedbackvalue']], [true, 'good']);
  const png = Buffer.from(String(signature), 'base64');
  // In a PNG the width stands at byte 16 and the height at byte 20, each as four bytes with the
  // highest first.
  const [width, height] = [png.readUInt32BE(16), png.readUInt32BE(20)];
  // The line measures 100 by 50, so about 104 by 54 means that the picture was cut to the strokes.
  // An uncut one would have the size of the whole pad.
  assert.ok(Math.abs(width - 104) < 4 && Math.abs(height - 54) < 4, `cut to ${width} × ${height}`);
});

test('fits on the smallest screen in large type', async () => {
  const phone = await app.phone('en-GB', { display: SMALLEST_DISPLAY });
  await signIn(app, phone.page);
  await openForm(phone.page, FORM.deviceCheck);
  await assertFits(phone.page, 'the form');
  await phone.page.getByRole('button', { name: 'Sign', exact: true }).last().click();
  await draw(phone.page);
  // Measured after drawing, when the signature is on the pad and the answer "good" has been
  // chosen.
  await assertFits(phone.page, 'the signature pad');
});
