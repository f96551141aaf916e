/*
 * Lets customers pay at a stop, by card through a simulated terminal and in cash, and follows the
 * money to the server's jobs and the tour's totals. The page for tests offers the terminal as a
 * global object: tests set failures in it and read the calls it got. Each test signs in with a
 * phone of its own, but both work on the same server and the same tour.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { Page } from 'playwright-core';
import { TOUR } from '../tools/backend/data/tours.ts';
import { APP_FOR_TESTS, RunningApp, SMALLEST_DISPLAY } from './lib/app.ts';
import { signIn, whenIdle } from './lib/roads.ts';
import { until } from './lib/until.ts';

declare const openPage: (url: string) => Promise<boolean>;
declare const startTour: (id: number) => Promise<void>;
/** The terminal in the driver's hand, as `app-for-tests.page.ts` offers it. */
declare const peripherals: {
  readonly calls: string[];
  readonly failures: Map<string, unknown>;
  customerIsDone: Promise<void>;
};

let app: RunningApp;
before(async () => {
  app = await RunningApp.start({}, APP_FOR_TESTS);
});
after(() => app.close());

/**
 * Calls other than charges, such as those that connect, are left out. The list lives in the page
 * and starts empty after a restart.
 */
const charges = (page: Page) =>
  page.evaluate(() => peripherals.calls.filter((call) => call.startsWith('doTransaction')));
const alert = (page: Page, button: string) => page.locator('ion-alert').getByRole('button', { name: button });

async function pairTerminal(page: Page): Promise<void> {
  await page.evaluate(() => openPage('/feature/peripherals'));
  // A locator looks anew at each use, so the same one serves for the tap now and for the status
  // after the pairing.
  const terminal = page.locator('app-peripherals .row').filter({ hasText: 'Terminal 1' });
  await terminal.click();
  const wizard = page.locator('app-peripheral-connection-establish-modal');
  await wizard.getByRole('button', { name: 'Next', exact: true }).click();
  await wizard.getByRole('button', { name: 'Next', exact: true }).click();
  await wizard.getByRole('button', { name: 'Skip', exact: true }).click();
  await wizard.getByRole('button', { name: 'Scan for device', exact: true }).click();
  await wizard.waitFor({ state: 'detached' });
  // Without `exact` the text would also match "Not connected", and the wait would end at once.
  await terminal.getByText('Connected', { exact: true }).waitFor();
  await page.locator('app-peripherals ion-back-button').click();
}

/** At the second stop, where two jobs are to be paid. */
async function openPayment(page: Page): Promise<void> {
  await page.getByRole('tab', { name: 'Stopps' }).click();
  // The index counts from zero: 1 is the second stop.
  await page.locator('app-stop-menu app-data-list').first().getByRole('listitem').nth(1).click();
  await page.getByText('Verkauf ab Fahrzeug').click();
  await page.getByText('Total debt collection').first().waitFor();
  await whenIdle(page);
}

test('is paid by card and in cash, and asks before it charges a card whose answer was lost', async () => {
  const phone = await app.phone();
  await signIn(app, phone.page);
  await pairTerminal(phone.page);
  await phone.page.evaluate((id) => startTour(id), TOUR.delivery);
  await openPayment(phone.page);

  const payment = (page: Page, ref: string) => page.locator('.payment', { hasText: ref }).getByRole('button');
  // The first charge is refused with code 51, which has to show in the alert. Nothing is paid by
  // it.
  await phone.page.evaluate(() =>
    peripherals.failures.set('doTransaction', {
      message: 'transaction_failed',
      code: 51,
      data: { ppEp2AuthRespC: '51' },
    }),
  );
  await payment(phone.page, 'R-5102').click();
  await phone.page.locator('ion-alert').getByText('51').waitFor();
  await alert(phone.page, 'Ok').click();
  await phone.page.locator('ion-alert').waitFor({ state: 'detached' });

  await phone.page.evaluate(() => {
    peripherals.failures.clear();
    // A promise that never settles: the customer never finishes at the terminal, so the app gets
    // no answer to the next charge.
    peripherals.customerIsDone = new Promise(() => undefined);
  });
  await payment(phone.page, 'R-5102').click();
  // The refused charge is the first call, the one without an answer the second. Only when that one
  // has reached the terminal may the phone go off, or no answer would be lost.
  await until(
    'the terminal is asked again',
    () => charges(phone.page),
    ({ length }) => length >= 2,
  );
  await phone.switchOff();
  await phone.switchOn();

  // Read after the restart, since the phone has a new page by then.
  const { page } = phone;
  // The app connects the terminal by itself after a start. The payment waits for that.
  await page.waitForFunction(() => peripherals.calls.some((call) => call.startsWith('tryConnectTerminal')));
  await openPayment(page);
  await payment(page, 'R-5102').click();
  await alert(page, 'It is paid').click();
  await page.getByText('Successful payment').waitFor();
  // Saying that it is paid settles the job without a new charge: since the restart the terminal
  // has got none.
  assert.deepEqual(await charges(page), []);
  await whenIdle(page);
  await payment(page, 'R-5103').click();
  // The first job's message still stands there, so the second one is the sign to wait for.
  await page.getByText('Successful payment').nth(1).waitFor();
  await whenIdle(page);
  // The whole list is compared: exactly one charge since the restart, with the terminal's number,
  // the amount and the reference.
  assert.deepEqual(await charges(page), ['doTransaction 25000001 12.5 R-5103']);
  await app.received('paymentreceipt', 2);

  // Jobs without an amount, or with zero, drop out. The 60 is there although its charge never got
  // an answer in the app.
  const paid = app.backend.company.jobs.filter(({ paidamtcard }) => paidamtcard);
  assert.deepEqual(
    paid.map(({ paidamtcard }) => paidamtcard),
    [60, 12.5],
  );
  await page.getByRole('button', { name: 'Submit' }).click();
  await page.locator('app-dyn-form').waitFor({ state: 'detached' });
});

test('takes cash, and the tour knows what was collected', async () => {
  const { page } = await app.phone('en-GB', { display: SMALLEST_DISPLAY });
  await signIn(app, page);
  await page.evaluate((id) => startTour(id), TOUR.delivery);
  await page.getByRole('tab', { name: 'Stopps' }).click();
  await page.locator('app-stop-menu app-data-list').first().getByRole('listitem').first().click();
  await page.getByText('Verkauf ab Fahrzeug').click();
  await page.getByText('Cash Payment').click();
  const label = page.getByText('Paid by the customer (cash):');
  // A text wider than its box would be cut off on the smallest display.
  assert.ok(await label.evaluate(({ scrollWidth, clientWidth }) => scrollWidth <= clientWidth));
  // 100 is not accepted without somebody's release, while 148.5 goes through below. That is the
  // amount the tour has to show.
  await page.getByLabel('Paid by the customer (cash):').fill('100');
  await whenIdle(page);
  await page.getByRole('button', { name: 'Submit' }).click();
  await page.getByText('must be released by someone').waitFor();
  await page.getByLabel('Paid by the customer (cash):').fill('148.5');
  await page.getByRole('button', { name: 'Submit' }).click();
  await page.locator('app-dyn-form').waitFor({ state: 'detached' });
  // For a further sale: what was paid stays paid.
  await page.getByText('Verkauf ab Fahrzeug').click();
  await page.getByRole('button', { name: 'Submit' }).click();
  await page.locator('app-dyn-form').waitFor({ state: 'detached' });
  await page.locator('app-stop-detail ion-back-button').click();
  await page.getByRole('tab', { name: 'Tour' }).click();
  await page.getByText('Einnahmen', { exact: true }).click();
  const tour = page.locator('app-payment-form-field app-rows');
  await tour.getByText('GESAMT').waitFor();
  // The totals may come later than the table, so its text is read again until the row fits.
  // Amounts are shown with a comma: 148.5 becomes 148,50.
  await until(
    'the tour has what was collected',
    () => tour.innerText(),
    (text) => /Gasthaus Zum Wilden Mann\s+148,50\s+0,00\s+148,50\s+0,00/.test(text),
  );
});
