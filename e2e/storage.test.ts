import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { Page } from 'playwright-core';
import { RunningApp } from './lib/app.ts';
import { enterLogin, enterServer } from './lib/roads.ts';

let app: RunningApp;
before(async () => {
  app = await RunningApp.start();
});
after(() => app.close());

interface SentEntry {
  message: string;
}

/** The eleven taps on the logo that support asks for, and what then reaches the server. */
async function exportLog(page: Page): Promise<string[]> {
  const logo = page.locator('app-login').getByAltText('Kez.app');
  // In one go: a pause starts the count anew, and a busy machine makes pauses.
  await logo.evaluate((image: HTMLElement) => {
    for (let tap = 0; tap < 11; tap++) image.click();
  });
  await page.getByPlaceholder('Passphrase').fill(app.backend.passphrase);
  await page.locator('ion-alert').getByRole('button', { name: 'Export Logs' }).click();
  const success = page.locator('ion-alert').filter({ hasText: 'Erfolgreich exportiert.' });
  await success.getByRole('button', { name: 'Cancel' }).click();
  const sent = app.backend.requests.findLast(({ endpoint }) => endpoint === 'exportloganonym');
  return (sent?.body.logs as SentEntry[]).map(({ message }) => message);
}

const starts = (log: string[]) => log.filter((message) => message.includes('Kez.app 4.0 Start Up')).length;

test('keeps its log over a reload and over being killed in the middle of writing', async () => {
  const phone = await app.phone();
  await enterLogin(phone.page, app.backend.login.username, 'wrong');
  await enterServer(phone.page, app.backend.url);
  await phone.page.getByText('could not be found').waitFor();
  // An export waits until all is written; the last lines before a reload may be lost.
  assert.equal(starts(await exportLog(phone.page)), 1);
  await phone.page.reload();
  assert.equal(starts(await exportLog(phone.page)), 2);

  // Every one of them is logged, and the browser dies while that is being written.
  const dying = phone.page.evaluate(() => {
    for (let index = 0; index < 5000; index++) void Promise.reject(new Error(`storm ${index}`));
  });
  dying.catch(() => undefined);
  await phone.page.waitForTimeout(100);
  await phone.kill();

  await phone.switchOn();
  const log = await exportLog(phone.page);
  assert.equal(starts(log), 3);
  assert.ok(log.some((message) => message.includes('- Failed to login')));
});

test('offers another try when the database cannot start, also in a browser that tells nobody', async () => {
  const { page } = await app.phone();
  await page.addInitScript(() => {
    // As Safari does with what fails while a worker's module is being loaded: it tells neither the app nor the page.
    Object.defineProperty(Worker.prototype, 'onerror', {
      set(this: Worker) {
        this.addEventListener('error', (event) => event.preventDefault());
      },
    });
  });
  await page.context().route('**/sqlite3.wasm', (route) => route.abort());
  await page.reload();
  await page.getByText('Failed initializing app').waitFor();
  await page.context().unroute('**/sqlite3.wasm');
  await page.getByRole('button', { name: 'Try again' }).click();
  await page.getByLabel('Username').waitFor();
  await page.getByText('Failed initializing app').waitFor({ state: 'detached' });
});

test('tells a second tab that the app is already open, and goes on there once the first is closed', async () => {
  const phone = await app.phone();
  await phone.page.getByText('Login').first().waitFor();
  const second = await phone.openTab();
  await second.getByText('already open').waitFor();
  await phone.page.close();
  await second.getByText('already open').waitFor({ state: 'detached' });
  await second.getByLabel('Username').waitFor();
});

// What browsers do in some private windows, or when the user has forbidden the page to store anything.
for (const [refused, method] of [
  ['the lock', 'LockManager.prototype.request'],
  ['the folder', 'StorageManager.prototype.getDirectory'],
] as const)
  test(`says that the browser cannot store the app's data when it refuses ${refused}`, async () => {
    const { page } = await app.phone();
    const content = `${method} = () => Promise.reject(new DOMException('Denied', 'SecurityError'))`;
    await page.addInitScript({ content });
    await page.reload();
    await page.getByText('cannot store the app’s data').waitFor();
  });
