/*
 * Pairs a scanner and a payment terminal through the wizard, uses both, and checks that the app
 * connects them again without help, after a restart and when a tour is taken over. The devices are
 * simulated by a global object in the page, where the test triggers scans, switches the terminal
 * off and reads the calls made. On the way the screens are measured on the smallest display. The
 * steps build on each other: what is paired first is what the restart has to find.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { Page } from 'playwright-core';
import { APP_FOR_TESTS, RunningApp, SMALLEST_DISPLAY } from './lib/app.ts';
import { assertFits } from './lib/layout.ts';
import { signIn } from './lib/roads.ts';

/** The devices nearby, as `app-for-tests.page.ts` offers them. */
declare const peripherals: {
  /**
   * Not readonly, because the test empties it.
   */
  calls: string[];
  readonly terminal: { isOn: boolean };
  scan(message: string): void;
};

let app: RunningApp;
before(async () => {
  app = await RunningApp.start({}, APP_FOR_TESTS);
});
after(() => app.close());

const row = (page: Page, name: string, status: string) =>
  page.locator('app-peripherals .row').filter({ hasText: name }).filter({ hasText: status });

async function goBack(page: Page, from: string): Promise<void> {
  await page.locator(`${from} ion-back-button`).click();
  await page.locator(from).waitFor({ state: 'detached' });
}

test('pairs a scanner and a payment terminal, and uses them', async () => {
  const phone = await app.phone('en-GB', { display: SMALLEST_DISPLAY });
  const { page } = phone;
  await signIn(app, page);
  const warning = page.getByRole('button', { name: 'A peripheral device is not connected' });
  // The button can be in the page more than once, and a click needs exactly one match.
  await warning.filter({ visible: true }).click();

  const wizard = page.locator('app-peripheral-connection-establish-modal');
  const tap = (name: string) => wizard.getByRole('button', { name, exact: true }).click();
  await row(page, 'Scanner 3', 'Not connected').click();
  // Steps 1 to 8 have a Next button, the ninth scans. Waiting for the number makes sure that each
  // tap meets a new step.
  for (let step = 1; step < 9; step++) {
    await wizard.getByText(`Schritt ${step} von 9`).waitFor();
    await tap('Next');
  }
  await tap('Scan for device');
  await wizard.getByText('NETUM 1').click();
  await wizard.waitFor({ state: 'detached' });

  await row(page, 'Scanner 3', 'Connected').click();
  // The scan has to wait until the list is on the screen and still empty.
  await page.locator('app-event-list').getByText('No events received.').waitFor();
  await page.evaluate(() => peripherals.scan('0104006381333931'));
  await page.locator('app-event-list').getByText('CODE128 - GS1 - NOTHING').waitFor();
  await assertFits(page, 'the scanner');
  await goBack(page, 'app-peripheral-info');

  await row(page, 'Terminal 1', 'Not connected').click();
  await tap('Next');
  await tap('Next');
  await assertFits(page, 'a step of the pairing');
  await tap('Skip');
  await wizard.getByText('Schritt 20 von 20').waitFor();
  // With the terminal off the search fails, and the wizard stays open with an alert. Once it is
  // on, the same button finishes the pairing.
  await page.evaluate(() => (peripherals.terminal.isOn = false));
  await tap('Scan for device');
  await wizard.getByRole('alert').getByText('Not connected').waitFor();
  await page.evaluate(() => (peripherals.terminal.isOn = true));
  await tap('Scan for device');
  await wizard.waitFor({ state: 'detached' });

  await row(page, 'Terminal 1', 'Connected').click();
  await page.getByRole('button', { name: 'Balance' }).click();
  await page.waitForFunction(() => peripherals.calls.includes('doBalance 25000001'));
  await page.getByRole('button', { name: 'Disconnect' }).click();
  await page.getByText('Check terminal connection').waitFor();
  await assertFits(page, 'the terminal');

  // The next start connects both by itself.
  await phone.switchOff();
  await phone.switchOn();
  const restarted = phone.page;
  // Both calls have to be there, in either order.
  await restarted.waitForFunction(() =>
    ['tryConnectScanner AA:01', 'tryConnectTerminal 25000001'].every((call) =>
      peripherals.calls.includes(call),
    ),
  );
  // Before the menu shows there is no warning either, and the wait for its absence would end too
  // early.
  await restarted.getByText('Tour übernehmen').waitFor();
  await restarted
    .getByRole('button', { name: 'A peripheral device is not connected' })
    .waitFor({ state: 'detached' });

  // Empties the list in place. The call awaited below can then only come after this point, not
  // from the start.
  await restarted.evaluate(() => (peripherals.calls.length = 0));
  await restarted.getByText('Tour übernehmen').click();
  await restarted.locator('app-tour-select').getByText('Basel').click();
  await restarted.getByLabel('Kilometerstand').fill('1200');
  await restarted.getByRole('button', { name: 'Submit' }).click();
  await restarted.waitForFunction(() => peripherals.calls.includes('tryConnectTerminal 25000001'));
  // Counting does not wait: it tells that no alert is open at the moment the terminal's call is
  // seen.
  assert.equal(await restarted.locator('ion-alert').count(), 0);
});
