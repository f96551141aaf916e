/*
 * Adds an article to the list of materials in a form, gives it an amount and a reason, and checks
 * what the back end receives. The first attempt to submit has to fail for want of a photo; the
 * second leads to a summary, whose own button sends the form.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import { FORM } from '../tools/backend/data/forms.ts';
import { APP_FOR_TESTS, RunningApp } from './lib/app.ts';
import { createPhoto } from './lib/photos.ts';
import { openForm, signIn, whenIdle } from './lib/roads.ts';

let app: RunningApp;
before(async () => {
  app = await RunningApp.start({}, APP_FOR_TESTS);
});
after(() => app.close());

test('adds an article from the search, and asks for the photo that its reason needs', async () => {
  const { page } = await app.phone();
  await signIn(app, page);
  await openForm(page, FORM.materials);
  const field = page.locator('app-material-form-field');
  await field.getByPlaceholder('Filter').fill('Glykol');
  await field.getByRole('button', { name: /Glykol 20 l/ }).click();
  await field.getByRole('button', { name: 'Add' }).click();
  const row = field.locator('app-row', { hasText: 'Glykol' });
  await row.getByLabel('Menge').fill('2.5');
  await row.locator('ion-select').click();
  await page.getByRole('radio', { name: 'Defekt geliefert' }).click();
  // The list of reasons has to be gone before the next tap, as it lies over the form.
  await page.locator('ion-popover').waitFor({ state: 'detached' });

  // This attempt is meant to be refused: the reason chosen needs a photo, so a cell of the row
  // turns invalid and the form stays open.
  await page.getByRole('button', { name: 'Submit' }).click();
  const camera = row.getByRole('button', { name: 'Foto' });
  await row.locator('app-cell.invalid').waitFor();
  const buffer = await createPhoto(page);
  await camera.click();
  // The chooser is awaited before the tap that opens it; otherwise its event could be missed.
  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'Galery' }).click();
  await (await chooser).setFiles({ name: 'photo.jpg', mimeType: 'image/jpeg', buffer });
  await row.getByRole('img', { name: 'Foto' }).waitFor();
  await whenIdle(page);
  await page.getByRole('button', { name: 'Submit' }).click();
  const summary = page.locator('app-dyn-form-preview');
  await summary.getByText('Defekt geliefert').waitFor();
  await summary.getByRole('button', { name: 'Submit' }).click();
  await page.locator('app-dyn-form').waitFor({ state: 'detached' });

  const { materials } = await app.receivedForm();
  // Compares just the properties named here, but strictly: the typed text 2.5 has to arrive as a
  // number, and the reason as its code.
  assert.partialDeepStrictEqual(materials, [
    { matid: 8009, material: 'Glykol 20 l', amount: 2.5, unit: 'Kan', reasoncode: 12 },
  ]);
});
