/*
 * Opens the preview and the protocol of a day from the start screen, with one page for both tests.
 * The first test returns to the start screen, where the second begins. That one makes the back end
 * drop a message, follows it through the protocol as it fails once more, and then lets it through.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { Page } from 'playwright-core';
import { RunningApp } from './lib/app.ts';
import { goToLastStep, signIn } from './lib/roads.ts';

let app: RunningApp;
let page: Page;
before(async () => {
  app = await RunningApp.start();
  ({ page } = await app.phone());
  await signIn(app, page);
});
after(() => app.close());

test('the preview leads from the jobs of a day to what there is to know of each', async () => {
  await page.getByText('Tagesvorschau').click();
  const preview = page.locator('app-day-preview');
  await preview.getByRole('heading', { name: '(today)' }).waitFor();
  await preview.getByText('Leiter mitnehmen').click();
  await page.locator('app-object-detail').getByText('Heizverteiler montieren').first().waitFor();
  // Back from the job to the preview, and with the next step to the start screen, which the other
  // test needs.
  await page.goBack();
  await preview.getByRole('heading', { name: '(today)' }).waitFor();
  await page.goBack();
  await preview.waitFor({ state: 'detached' });
});

test('the protocol shows what waits for the server, and what it has after another try', async () => {
  // The request is lost before the back end takes note of it, which is why no action is recorded
  // further down.
  app.backend.switches.set('startofwork', { drop: 'request' });
  await page.getByText('Arbeit beginnen').click();
  await goToLastStep(page);
  await page.getByRole('button', { name: 'Send', exact: true }).click();
  await page.getByText('Arbeit beenden').waitFor();

  await page.getByText('Tagesprotokoll').click();
  const protocol = page.locator('app-day-protocol');
  const entry = protocol.getByRole('listitem').filter({ hasText: 'Start of work' });
  const retry = protocol.getByRole('button', { name: 'Transmit now' });
  await entry.waitFor();
  await protocol.getByText('1 not (yet) sent message(s)').waitFor();
  await retry.click();
  const failure = page.locator('ion-alert');
  await failure.getByRole('button', { name: 'Ok' }).click();
  await failure.waitFor({ state: 'detached' });
  // The failed attempt must neither lose the message nor count it twice.
  await protocol.getByText('1 not (yet) sent message(s)').waitFor();
  assert.equal(app.backend.actions.length, 0);

  // Without a second argument the fault is lifted, and the endpoint answers as usual.
  app.backend.switches.set('startofwork');
  const everythingSent = protocol.getByText('0 not (yet) sent message(s)');
  // The app may have tried by itself at this very moment.
  await retry.or(everythingSent).first().click();
  await everythingSent.waitFor();
  await retry.waitFor({ state: 'detached' });
  await entry.waitFor();
  // Exactly one, although the app, the button or both may have sent it.
  assert.deepEqual(
    app.backend.actions.map(({ endpoint }) => endpoint),
    ['startofwork'],
  );
});
