/*
 * Signs in and out under good and bad conditions: wrong entries, no server, lost storage, an
 * expired login and two tabs. Each test has a phone of its own, but all share one back end. Faults
 * are set with its switches, and what a test has changed there must be undone before the next one
 * starts.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import { INVALID_GRANT } from '../tools/backend/switches.ts';
import { RunningApp } from './lib/app.ts';
import {
  enterDeviceCode,
  enterLogin,
  enterPassword,
  enterSentCode,
  enterServer,
  fillInWizard,
  signIn,
  firstSynchronisation,
  synchronise,
  whenIdle,
} from './lib/roads.ts';
import { until } from './lib/until.ts';

let app: RunningApp;
before(async () => {
  app = await RunningApp.start();
});
after(() => app.close());

test('signs in for the first time, works after a reload without the server, signs out and in again', async () => {
  const phone = await app.phone();
  const { page } = phone;
  const { username, password } = app.backend.login;

  // Two mistakes at once: with no server there is no word about the password. Only when the right
  // server is entered does the password turn out to be wrong.
  await enterLogin(page, username, 'wrong');
  await enterServer(page, 'http://localhost:9');
  await page.getByText('No connection to the server possible!').waitFor();
  await enterServer(page, app.backend.url);
  await page.getByText('Your username and/or password could not be found.').waitFor();
  await enterLogin(page, username, password);

  await page.getByText('Token Entry').waitFor();
  await enterDeviceCode(page, '00000000');
  await page.getByText('The entered code is incorrect.').waitFor();
  await enterSentCode(app, page);
  await firstSynchronisation(page);
  // After the sign-in a step back must stay in the main menu and not show the login again.
  await page.goBack();
  await page.waitForURL('**/tabbar/mainMenu');
  await page.locator('app-login').waitFor({ state: 'detached' });

  // Every request is dropped from here on, so the reload has to get by with what the device has
  // stored.
  app.backend.switches.set('*', { drop: 'request' });
  await page.reload();
  await page.waitForURL('**/tabbar/mainMenu');
  await page.getByRole('tab', { name: 'Start' }).waitFor();
  app.backend.switches.set('*');

  await page.getByRole('tab', { name: 'Settings' }).click();
  await page.getByText('Logout').click();
  await page.locator('ion-alert').getByRole('button', { name: 'Logout' }).click();
  await page.getByText(`Welcome ${username}`).waitFor();
  // The name is remembered, and the device needs no new code: the password alone leads to the main
  // menu.
  await enterPassword(page, password);
  await page.waitForURL('**/tabbar/mainMenu');
});

test('keeps what waits for its user when the browser has lost its IndexedDB', async () => {
  const { username, password } = app.backend.login;
  const phone = await app.phone();
  await signIn(app, phone.page);
  // The server refuses the message, so it stays on the device and waits.
  app.backend.switches.set('startofwork', { status: 503 });
  await phone.page.getByText('Arbeit beginnen').click();
  await fillInWizard(phone.page, 'Workplace', 'BS 104 211');
  await phone.switchOff();
  // Done while the phone is off, so that the app finds the loss when it starts.
  phone.loseIndexedDb();
  // Lifts the refusal, or the message could not arrive at the end either.
  app.backend.reset();

  await phone.switchOn();
  const { page } = phone;
  await whenIdle(page);
  assert.equal(await page.locator('app-login h1').innerText(), `Welcome ${username}`);
  await page.getByRole('button', { name: 'Change user' }).waitFor();
  // The server is forgotten, too.
  await page.getByRole('button', { name: 'Edit server settings' }).waitFor();
  await enterPassword(page, password);
  await enterServer(page, app.backend.url);
  await page.getByText('Token Entry').waitFor();
  await enterSentCode(app, page);
  const [sent] = await app.received('startofwork');
  // The message must have outlived the loss and still belong to the user who wrote it.
  assert.equal(sent.username, username);
  await phone.switchOff();
  app.backend.reset();
});

test('says that the login has expired when the server no longer accepts it', async () => {
  const { page } = await app.phone();
  await signIn(app, page);
  // A single 401 would just renew the sign-in. The session ends because the renewal is refused as
  // well.
  app.backend.switches.set('auth/token/refresh_token', INVALID_GRANT);
  app.backend.switches.set('syncemployees', { status: 401, times: 1 });
  await synchronise(page);
  await page.getByText('your session has expired').waitFor();
  await page.waitForURL('**/login');
  app.backend.reset();
});

test('names the service whose download failed, and recovers with the next synchronisation', async () => {
  const { page } = await app.phone();
  await signIn(app, page);
  // Fails once only, so the second synchronisation below finds the service in order.
  app.backend.switches.set('synccars', { status: 500, times: 1 });
  await synchronise(page);
  await page.getByText('CarsZivadOervice').waitFor();
  await page.locator('ion-alert').getByRole('button', { name: 'Cancel' }).click();

  await synchronise(page);
  await whenIdle(page);
  // The question before the synchronisation may still be on its way out.
  await page.locator('ion-alert').waitFor({ state: 'detached' });
});

test('renews the sign-in in one of two tabs only: the server takes each refresh token once', async () => {
  const phone = await app.phone();
  await signIn(app, phone.page);
  // Only now: a slow machine takes longer than that to sign in.
  app.backend.identity.accessTokenSeconds = 4;
  // Forces a renewal, so that both tabs work with a token of the short life set above.
  app.backend.switches.set('syncemployees', { status: 401, times: 1 });
  await synchronise(phone.page);
  // Forgets the renewals so far; those that count happen while two tabs are open.
  app.backend.requests.length = 0;
  const second = await phone.openTab();
  await second.getByText('already open').waitFor();
  const renewals = () =>
    app.backend.requests.filter(({ endpoint }) => endpoint === 'auth/token/refresh_token');
  // One renewal could be luck. With the second one the token from the first has been used, too.
  await until('the sign-in is renewed twice', renewals, ({ length }) => length >= 2);
  // A request without a status counts as 200. If both tabs sent the same token, a refusal such as
  // 400 would make the set {200, 400} and fail the test.
  assert.deepEqual(new Set(renewals().map(({ status }) => status ?? 200)), new Set([200]));
  app.backend.reset();
});
