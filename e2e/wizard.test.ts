import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import { setTimeout as wait } from 'node:timers/promises';
import { RunningApp } from './lib/app.ts';
import { sendWithoutEntries, signIn } from './lib/roads.ts';

let app: RunningApp;
before(async () => {
  app = await RunningApp.start();
});
after(() => app.close());

test('a tap in the menu reaches the server as the start of work', async () => {
  const { page } = await app.phone();
  await signIn(app, page);
  await page.getByText('Arbeit beginnen').click();
  await page.getByRole('heading', { name: 'Start Working Time' }).waitFor();
  await sendWithoutEntries(page);
  await page.getByText('Arbeit beenden').waitFor();
  const received = () => app.backend.actions.filter(({ endpoint }) => endpoint === 'startofwork');
  while (!received().length) await wait(100);
  assert.equal(received().length, 1);
  assert.equal(received()[0]?.body['edtTs'], 0);
});
