import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { Page } from 'playwright-core';
import { JOB as JOB_ID } from '../tools/backend/data/jobs.ts';
import { RunningApp, SMALLEST_DISPLAY } from './lib/app.ts';
import { assertFits } from './lib/layout.ts';
import { openPath, signIn } from './lib/roads.ts';

const JOB = 'Heizverteiler montieren';
const MANUAL = 'Montageanleitung Verteiler';
const PLAN = 'Grundriss Haus A';

let app: RunningApp;
let page: Page;
before(async () => {
  app = await RunningApp.start();
  ({ page } = await app.phone('en-GB', { display: SMALLEST_DISPLAY }));
  await signIn(app, page);
});
after(() => app.close());

test('a document of a job is downloaded with a tap, and deleted again', async () => {
  await page.locator('app-homescreen').getByText('Aufträge', { exact: true }).click();
  await page.locator('app-servicejob-select-component .row').filter({ hasText: JOB }).first().click();
  await page.locator('app-object-menu').getByText('Unterlagen').click();
  const document = page.locator('app-ext-doc .row').filter({ hasText: MANUAL });
  await document.waitFor();
  await assertFits(page, 'the documents of a job');
  assert.equal(await document.getByRole('button', { name: 'Share' }).count(), 0);

  await document.click();
  await document.getByRole('button', { name: 'Share' }).waitFor({ state: 'attached' });
  await assertFits(page, 'a downloaded document');
  const remove = document.getByRole('button', { name: 'Delete' });
  await remove.focus();
  await remove.press('Enter');
  await remove.waitFor({ state: 'detached' });
});

test('the details of a job lead to its documents and plans', async () => {
  await openPath(page, `/feature/servicejob-detail/${JOB_ID.heating}?OBJREF=kez/ServiceJob`);
  const details = page.locator('app-object-detail');
  await details.locator('ion-segment-button').filter({ hasText: 'Files' }).click();
  await details.locator('.row').filter({ hasText: PLAN }).waitFor();
  await details.locator('.row').filter({ hasText: MANUAL }).waitFor();
  await assertFits(page, 'the files of a job');
});
