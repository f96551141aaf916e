/*
 * Moves the jobs of a stop that the driver has already reached to another tour, and expects the
 * app to say that the stop has left the present one. The tour has to be taken over and the arrival
 * reported first, since the action is tapped on the screen that the arrival leaves open.
 */
import { after, before, test } from 'node:test';
import { type Phone, RunningApp } from './lib/app.ts';
import { signIn } from './lib/roads.ts';
import { arriveAtFirstStop, takeOver } from './lib/tours.ts';

let app: RunningApp;
let phone: Phone;

before(async () => {
  app = await RunningApp.start();
  phone = await app.phone();
  await signIn(app, phone.page);
});
after(() => app.close());

test('moves the jobs of a stop to another tour, and the stop goes with them', async () => {
  const { page } = phone;
  await takeOver(page, 'Basel');
  await arriveAtFirstStop(page);
  await page.getByText('Auf andere Tour').click();
  await page.getByRole('button', { name: 'Neue Tour' }).click();
  const list = page.locator('ion-modal');
  await list.getByRole('listitem').first().click();
  await list.getByRole('button', { name: 'Ok' }).click();
  // The list has to be gone before the form below it is submitted.
  await list.waitFor({ state: 'detached' });
  await page.getByRole('button', { name: 'Submit' }).click();
  await page.locator('app-dyn-form').waitFor({ state: 'detached' });
  await page.getByText('This stop is no longer on your tour.').waitFor();
});
