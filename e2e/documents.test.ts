/*
 * Opens the documents of a job on an old phone with the smallest display: downloads one, reads its
 * pages, deletes it, and finds the files again through the details of the job. Both tests share
 * one page and one signed-in user. The second goes straight to its address, so it does not depend
 * on where the first one stopped. On the way it is checked that each view fits the display.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { Locator, Page } from 'playwright-core';
import { JOB as JOB_ID } from '../tools/backend/data/jobs.ts';
import { RunningApp, SMALLEST_DISPLAY } from './lib/app.ts';
import { assertFits } from './lib/layout.ts';
import { openPath, signIn } from './lib/roads.ts';
import { until } from './lib/until.ts';

const JOB = 'Heizverteiler montieren';
const MANUAL = 'Montageanleitung Verteiler';
const PLAN = 'Grundriss Haus A';

let app: RunningApp;
let page: Page;
before(async () => {
  app = await RunningApp.start();
  // The parentheses are needed because a statement that begins with a brace would be read as a
  // block.
  ({ page } = await app.phone('en-GB', { display: SMALLEST_DISPLAY, isOld: true }));
  await signIn(app, page);
});
after(() => app.close());

/** Waits until a page with something on it is drawn completely, and gives its picture. */
async function drawnPage(viewer: Locator): Promise<string> {
  const canvas = viewer.locator('canvas');
  const picture = await until('there is something on the page', async () => {
    // While the bar is there the page is still being drawn, and a picture taken now could be half
    // done.
    await viewer.locator('ion-progress-bar').first().waitFor({ state: 'detached' });
    // Runs in the browser and gives the canvas as a data URL, so that the test can compare two
    // pages as plain texts. Undefined, as for a canvas without width, means another try.
    return canvas.evaluate((element) => {
      if (!(element instanceof HTMLCanvasElement) || !element.width) return undefined;
      const pixels = element.getContext('2d')?.getImageData(0, 0, element.width, element.height).data;
      return pixels?.some((value) => value < 100) ? element.toDataURL() : undefined;
    });
  });
  return picture ?? '';
}

test('a document of a job is downloaded with a tap, read and deleted again', async () => {
  await page.locator('app-homescreen').getByText('Aufträge', { exact: true }).click();
  await page.locator('app-servicejob-select-component .row').filter({ hasText: JOB }).first().click();
  await page.locator('app-object-menu').getByText('Unterlagen').click();
  const document = page.locator('app-ext-doc .row').filter({ hasText: MANUAL });
  await document.waitFor();
  await assertFits(page, 'the documents of a job');
  // Counting does not wait, which is why the row has to be there first. Share belongs to a
  // document that is on the phone, so it must be absent until the tap below has downloaded it.
  assert.equal(await document.getByRole('button', { name: 'Share' }).count(), 0);

  await document.click();
  // Being attached is enough here: on this display the button need not be visible in the row.
  await document.getByRole('button', { name: 'Share' }).waitFor({ state: 'attached' });
  await assertFits(page, 'a downloaded document');

  // The same tap as before, but now that the file is there it opens the viewer instead of
  // downloading.
  await document.click();
  const viewer = page.locator('app-document-viewer');
  await viewer.getByText('1 / 2').waitFor();
  const firstPage = await drawnPage(viewer);
  await assertFits(page, 'the first page of a document');
  await viewer.getByRole('button', { name: 'Next page' }).click();
  await viewer.getByText('2 / 2').waitFor();
  // The number of the page could change without the canvas following, so the pictures are compared
  // as well.
  assert.notEqual(await drawnPage(viewer), firstPage);
  await viewer.getByRole('button', { name: 'Back' }).click();
  await viewer.waitFor({ state: 'detached' });

  const remove = document.getByRole('button', { name: 'Delete' });
  // Focus and Enter reach the button without the visibility that a click would wait for.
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
