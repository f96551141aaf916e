import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { Page } from 'playwright-core';
import { RunningApp } from './lib/app.ts';
import { enterLogin, enterPassword, enterServer } from './lib/roads.ts';

let app: RunningApp;
before(async () => {
  app = await RunningApp.start();
});
after(() => app.close());

/** Of the files that the offline worker fetches by itself, those it does not have yet. Runs in the page. */
async function missingFiles(): Promise<string[]> {
  const { assetGroups } = (await (await fetch('/ngsw.json')).json()) as {
    assetGroups: { installMode: string; urls: string[] }[];
  };
  const urls = assetGroups.flatMap((group) => (group.installMode === 'prefetch' ? group.urls : []));
  const stored = await Promise.all(urls.map((url) => caches.match(url)));
  return urls.filter((_, index) => !stored[index]);
}

async function whenFilesAreKept(page: Page): Promise<void> {
  const end = Date.now() + 60_000;
  let missing = await page.evaluate(missingFiles);
  while (missing.length && Date.now() < end) {
    await page.waitForTimeout(500);
    missing = await page.evaluate(missingFiles);
  }
  assert.deepEqual(missing, []);
}

test('starts without a network from the files it kept, and then blames the connection', async () => {
  const { page } = await app.phone('en-GB', { worksOffline: true });
  await enterLogin(page, app.backend.login.username, 'wrong');
  await enterServer(page, app.backend.url);
  await page.getByText('could not be found').waitFor();
  await whenFilesAreKept(page);

  await page.context().setOffline(true);
  await page.reload();
  assert.ok(await page.evaluate(() => navigator.serviceWorker.controller !== null));
  await enterLogin(page, app.backend.login.username, 'wrong');
  await page.getByText('Connectionerror.').waitFor();

  await page.context().setOffline(false);
  await enterPassword(page, app.backend.login.password);
  await page.getByText('Token Entry').waitFor();
});
