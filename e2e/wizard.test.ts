/*
 * Takes the wizard that starts work through three situations: a report that is sent, a small
 * display with large type, and a refused position. Each test gets an app of its own, because one
 * of them changes the backend's parameters and counts the actions from zero. A test opens a phone,
 * signs in, taps the menu entry and then checks the page, the backend or both.
 */
import assert from 'node:assert/strict';
import { afterEach, beforeEach, test } from 'node:test';
import type { Page } from 'playwright-core';
import { appParameters } from '../tools/backend/data/parameters.ts';
import { RunningApp, SMALLEST_DISPLAY } from './lib/app.ts';
import { assertFits } from './lib/layout.ts';
import { goToLastStep, signIn } from './lib/roads.ts';
import { until } from './lib/until.ts';

let app: RunningApp;
beforeEach(async () => {
  app = await RunningApp.start();
});
afterEach(() => app.close());

/**
 * Ionic keeps pages that were left in the document and marks them with this class; without the
 * exclusion a hidden menu could match, too.
 */
const menuScroller = (page: Page) => page.locator('app-menu:not(.ion-page-hidden) .inner-scroll');

test('a tap in the menu reaches the server as the start of work, at the time that the user confirms', async () => {
  const { page } = await app.phone();
  await signIn(app, page);
  // Scrolled down on purpose, or the later check for the top would pass without anything having
  // moved.
  await menuScroller(page).evaluate((menu) => (menu.scrollTop = 30));
  await page.getByText('Arbeit beginnen').click();
  await page.getByRole('heading', { name: 'Start Working Time' }).waitFor();
  await goToLastStep(page, 'Workplace', 'BS 104 211');
  await page.getByRole('button', { name: 'Start of work at:' }).click();
  await page.getByRole('button', { name: 'Done' }).click();
  await page.locator('ion-datetime').waitFor({ state: 'detached' });
  await page.getByLabel('Comment:').fill('On site');
  await page.getByRole('button', { name: 'Send' }).click();
  await page.getByText('Arbeit beenden').waitFor();
  // What comes next stands at the top.
  await until(
    'the menu is at its top',
    () => menuScroller(page).evaluate((menu) => menu.scrollTop),
    (top) => !top,
  );
  const [{ body }, ...others] = await app.received('startofwork');
  // A second report of the same kind would land in the rest, so this proves that one tap sent one.
  assert.deepEqual(others, []);
  assert.equal(body['comment'], 'On site');
  // Milliseconds become minutes: a time 90,000 ms ago gives 1.5. A negative result would mean a
  // time in the future.
  const minutesAgo = (Date.now() - Number(body['edtTs'])) / 60_000;
  assert.ok(minutesAgo >= 0 && minutesAgo < 5, `confirmed ${minutesAgo} minutes ago`);

  await page.goBack();
  await page.waitForURL('**/tabbar/mainMenu');
  await page.locator('app-generic-remote-action').waitFor({ state: 'detached' });
});

test('each step fits on a small phone with type of twice the size', async () => {
  const phone = await app.phone('en-GB', { display: SMALLEST_DISPLAY });
  await signIn(app, phone.page);
  await phone.switchOff();
  await phone.switchOn('de-CH');
  const { page } = phone;
  await page.getByText('Arbeit beginnen').click();
  const wizard = page.locator('app-generic-remote-action');
  const send = wizard.getByRole('button', { name: 'Senden', exact: true });
  // A step is left either by its button or by choosing an entry of its list.
  const next = wizard.getByRole('button', { name: 'Weiter', exact: true }).or(wizard.getByRole('listitem'));
  for (let step = 1; !(await send.isVisible()); step++) {
    // The loop's condition looks at once and does not wait, so this waits until the step shows one
    // or the other.
    await send.or(next).first().waitFor();
    await assertFits(page, `step ${step}`);
    // It may be on its way out, with nothing to tap on the last step that follows.
    await next
      .first()
      .click({ timeout: 1000 })
      .catch(() => undefined);
  }
  await assertFits(page, 'the last step');
});

test('sends nothing and changes nothing where the server demands a position that the user refuses', async () => {
  const demands = { ...appParameters, 'kezmc.location.enforcelocationactive': 'true' };
  app.backend.switches.set('appparameters', { body: demands });
  const { page } = await app.phone();
  await signIn(app, page);
  await page.getByText('Arbeit beginnen').click();
  await goToLastStep(page, 'Workplace', 'BS 104 211');
  await page.getByRole('button', { name: 'Send' }).click();
  const alert = page.locator('ion-alert');
  await alert.getByText('location', { exact: false }).first().waitFor();
  await alert.getByRole('button').first().click();
  // After a report that went through, the menu offers the end of work instead; the old entry shows
  // that the state stayed.
  await page.getByText('Arbeit beginnen').waitFor();
  assert.equal(app.backend.actions.length, 0);
});
