import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import { RunningApp } from './lib/app.ts';
import { signIn } from './lib/roads.ts';

let app: RunningApp;
before(async () => {
  app = await RunningApp.start();
});
after(() => app.close());

test('a menu entry asks for the section of the job that it needs, and then opens its form', async () => {
  const { page } = await app.phone();
  await signIn(app, page);
  await page.getByText('Aufträge').click();
  await page.getByText('Heizverteiler montieren').click();
  await page.getByText('Messwerte').click();
  const alert = page.locator('ion-alert');
  await alert.getByRole('radio', { name: 'Haus A' }).click();
  await alert.getByRole('button', { name: 'Continue' }).click();
  // The form is there before the alert has faded.
  await alert.waitFor({ state: 'detached' });
  await page.getByRole('heading', { name: 'Messwerte' }).waitFor();
  await page.goBack();
  await page.getByText('Haus A').waitFor();

  await page.context().route('https://maps.google.com/**', (route) => route.fulfill({ body: 'A map' }));
  await page.getByText('Navigation').click();
  const mapOpens = page.waitForEvent('popup');
  await alert.getByRole('button', { name: 'Start navigation' }).click();
  const map = await mapOpens;
  await map.getByText('A map').waitFor();
  assert.match(new URL(map.url()).searchParams.get('daddr') ?? '', /Erlenmattstrasse/);
});
