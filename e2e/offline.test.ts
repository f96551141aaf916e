/*
 * Checks the login with and without a network. The first attempt goes to the server and is
 * refused, the next ones fail for lack of a connection, even after a reload, and the last one gets
 * through. The files must be kept before the network goes, or the reload would find nothing to
 * start from.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import { RunningApp } from './lib/app.ts';
import { whenFilesAreKept } from './lib/kept-files.ts';
import { enterLogin, enterPassword, enterServer } from './lib/roads.ts';

let app: RunningApp;
before(async () => {
  app = await RunningApp.start();
});
after(() => app.close());

test('starts without a network from the files it kept, and then blames the connection', async () => {
  const { page } = await app.phone('en-GB', { worksOffline: true });
  await whenFilesAreKept(page);
  await enterLogin(page, app.backend.login.username, 'wrong');
  await enterServer(page, app.backend.url);
  await page.getByText('could not be found').waitFor();

  await page.context().setOffline(true);
  await enterPassword(page, 'wrong');
  await page.getByText('Connectionerror.').waitFor();
  await page.reload();
  // The controller is null when no service worker serves the page.
  assert.ok(await page.evaluate(() => navigator.serviceWorker.controller !== null));
  await enterLogin(page, app.backend.login.username, 'wrong');
  await page.getByText('Connectionerror.').waitFor();

  await page.context().setOffline(false);
  await enterPassword(page, app.backend.login.password);
  await page.getByText('Token Entry').waitFor();
});
