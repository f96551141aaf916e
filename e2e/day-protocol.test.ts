/*
 * Checks that the protocol of the day counts a message the server did not get, and that another
 * try by hand delivers it. A switch at the back end makes the requests for the start of work fail
 * until the test lifts it. The list of actions at the back end proves what really arrived.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import { RunningApp } from './lib/app.ts';
import { goToLastStep, signIn } from './lib/roads.ts';

let app: RunningApp;
before(async () => {
  app = await RunningApp.start();
});
after(() => app.close());

test('the protocol shows what waits for the server, and what it has after another try', async () => {
  const { page } = await app.phone();
  await signIn(app, page);
  // Set before the work is started, so that the very first attempt fails and the message has to
  // wait on the phone.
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
  await failure.getByRole('button', { name: 'Cancel' }).click();
  await failure.waitFor({ state: 'detached' });
  await protocol.getByText('1 not (yet) sent message(s)').waitFor();
  // Neither the first attempt nor the one by hand may have reached the back end, or the message
  // would be there twice in the end.
  assert.equal(app.backend.actions.length, 0);

  // Without a second argument the switch no longer drops requests, and the same button now
  // succeeds.
  app.backend.switches.set('startofwork');
  await retry.click();
  await protocol.getByText('0 not (yet) sent message(s)').waitFor();
  await retry.waitFor({ state: 'detached' });
  await entry.waitFor();
  // Three attempts leave exactly one entry, so the message was taken once.
  assert.deepEqual(
    app.backend.actions.map(({ endpoint }) => endpoint),
    ['startofwork'],
  );
});
