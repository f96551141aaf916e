import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import { setTimeout as wait } from 'node:timers/promises';
import { RunningApp } from './lib/app.ts';
import { goToLastStep, signIn } from './lib/roads.ts';

let app: RunningApp;
before(async () => {
  app = await RunningApp.start();
});
after(() => app.close());

test('a tap in the menu reaches the server as the start of work, at the time that the user confirms', async () => {
  const { page } = await app.phone();
  await signIn(app, page);
  await page.getByText('Arbeit beginnen').click();
  await page.getByRole('heading', { name: 'Start Working Time' }).waitFor();
  await goToLastStep(page);
  await page.getByLabel('Start of work at:').click();
  await page.getByRole('button', { name: 'Done' }).click();
  await page.locator('ion-datetime').waitFor({ state: 'detached' });
  await page.getByLabel('Comment:').fill('On site');
  await page.getByRole('button', { name: 'Send' }).click();
  await page.getByText('Arbeit beenden').waitFor();
  const received = () => app.backend.actions.filter(({ endpoint }) => endpoint === 'startofwork');
  while (!received().length) await wait(100);
  assert.equal(received().length, 1);
  const { body = {} } = received()[0] ?? {};
  assert.equal(body['comment'], 'On site');
  const minutesAgo = (Date.now() - Number(body['edtTs'])) / 60_000;
  assert.ok(minutesAgo >= 0 && minutesAgo < 5, `confirmed ${minutesAgo} minutes ago`);
});
