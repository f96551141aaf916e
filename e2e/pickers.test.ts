/*
 * Drives the lists of customers, jobs and tickets on the smallest display: filtering, searching
 * online, taking over, giving back and creating. The tests share one page and depend on their
 * order, since some start in the list that the one before left open. Small helpers find rows by
 * their text, go back and answer questions, and they wait until the closed page or alert has left
 * the document. Between the steps assertFits checks the layout of what is shown.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { Locator, Page } from 'playwright-core';
import { RunningApp, SMALLEST_DISPLAY } from './lib/app.ts';
import { assertFits } from './lib/layout.ts';
import { signIn, synchronise, whenIdle } from './lib/roads.ts';
import { until } from './lib/until.ts';

/** Nobody does it yet. */
const POOL_JOB = 'Thermostate ersetzen';
/**
 * Is in the list of the user from the start, until a test gives it back.
 */
const OWN_JOB = 'Boiler entkalken';
/**
 * Exists nowhere before the test that creates it, so every row with this text comes from there.
 */
const NEW_JOB = 'Wasserschaden';
const CUSTOMER = 'Hotel Rheinblick';
const TICKET = 'Leitung undicht';

let app: RunningApp;
let page: Page;
before(async () => {
  app = await RunningApp.start({ branches: 5000 });
  ({ page } = await app.phone('en-GB', { display: SMALLEST_DISPLAY }));
  // Granted before the app starts to work, so that a question for the position gets the fixed
  // coordinates below and no prompt of the browser comes up.
  await page.context().grantPermissions(['geolocation']);
  await page.context().setGeolocation({ latitude: 47.5601, longitude: 7.59 });
  await signIn(app, page);
});
after(() => app.close());

/**
 * Matches a part of the text, in upper or lower case, and is looked up anew at each use, so it
 * also follows a list that has been filtered since.
 */
const rows = (list: string, text: string): Locator => page.locator(`${list} .row`).filter({ hasText: text });
/**
 * Commands such as "Search Job" are rows of this list, too, and are found the same way as jobs.
 */
const jobs = (text: string): Locator => rows('app-servicejob-select-component', text);

async function openMenu(name: string): Promise<void> {
  // Restricted to what is visible, since the same text may be there a second time in a hidden part
  // of the screen.
  await page.locator('app-homescreen').getByText(name, { exact: true }).filter({ visible: true }).click();
}

async function filter(list: string, text: string): Promise<void> {
  await page.locator(`${list} input[type=search]`).fill(text);
}

async function goBack(from: string): Promise<void> {
  await page.locator(`${from} ion-back-button`).click();
  // A page stays in the document while it moves out. Without this wait the next step could still
  // hit the old one.
  await page.locator(from).waitFor({ state: 'detached' });
}

async function confirm(question: string, answer: string): Promise<void> {
  // Chosen by its question, so that another alert is not answered by mistake.
  const alert = page.locator('ion-alert').filter({ hasText: question });
  await alert.getByRole('button', { name: answer }).click();
  await alert.waitFor({ state: 'detached' });
}

/** Without a finger: the options behind a row are there for the keyboard, too. */
async function runOption(row: Locator, name: string): Promise<void> {
  const option = row.getByRole('button', { name });
  // A click would wait until the button is visible and uncovered, which it is not while the row is
  // closed. Focus and a key press do without that.
  await option.focus();
  await option.press('Enter');
}

test('one of 5,000 customers is found, and its details shown', async () => {
  await openMenu('Kunden');
  // Typed in lower case, although the name has capitals: the filter must not care.
  await filter('app-branch-select-component', CUSTOMER.toLowerCase());
  await rows('app-branch-select-component', CUSTOMER).first().click();
  await page.locator('app-object-menu').getByText('Details').click();
  const phone = page.locator('app-object-detail a[href^="tel:"]').first();
  assert.match((await phone.textContent()) ?? '', /^\+41 61/);
  await assertFits(page, 'the details of a customer');
  // Three pages lie on each other by now, and they are left from the top down.
  await goBack('app-object-detail');
  await goBack('app-object-menu');
  await goBack('app-object-select');
});

test('two quick taps open one modal, which the back button of a browser closes with its page', async () => {
  await openMenu('Aufträge');
  await filter('app-servicejob-select-component', POOL_JOB);
  // The command is still there although the filter holds the name of a job; the next test relies
  // on that, too.
  await jobs('Search Job').dblclick();
  const search = page.locator('app-servicejob-search');
  // With two modals a plain wait would fail for being ambiguous. The first one is enough here, and
  // the count below tells whether there is a second.
  await search.first().waitFor();
  await assertFits(page, 'the search');
  assert.equal(await search.count(), 1);
  // One step back must remove both the modal and the list under it, which also leaves the start
  // screen for the next test.
  await page.goBack();
  await search.waitFor({ state: 'detached' });
  await page.locator('app-object-select').waitFor({ state: 'detached' });
});

test('a job that nobody does is searched online and taken over', async () => {
  await openMenu('Aufträge');
  await filter('app-servicejob-select-component', POOL_JOB);
  // Not in the list beforehand, so its row at the end can only come from taking it over.
  assert.equal(await jobs(POOL_JOB).count(), 0);
  await jobs('Search Job').click();
  await assertFits(page, 'the search');
  await page.getByRole('textbox', { name: 'Text search' }).fill('thermostat');
  await page.getByRole('checkbox', { name: 'Search pool jobs' }).click();
  await page.locator('app-servicejob-search').getByRole('button', { name: 'Search', exact: true }).click();
  await page.getByText('Jobs (1)').waitFor();
  await assertFits(page, 'what the search found');
  await rows('app-servicejob-search-result', POOL_JOB).click();
  await page.getByRole('button', { name: 'Accept job' }).waitFor();
  await assertFits(page, 'the found job');
  await page.getByRole('button', { name: 'Accept job' }).click();

  // All three modals close, and the job comes by itself.
  await page.locator('app-servicejob-search').waitFor({ state: 'detached' });
  // The filter still holds the name of this job, so the row shows as soon as the job arrives.
  await jobs(POOL_JOB).waitFor();
  // The next test goes on in this list and should not meet a synchronisation that is still
  // running.
  await whenIdle(page);
});

test('a job that the user gives back leaves the list', async () => {
  // Goes on in the list of jobs that the test before left open, with its filter replaced.
  await filter('app-servicejob-select-component', OWN_JOB);
  await runOption(jobs(OWN_JOB), 'Unassign');
  await confirm(OWN_JOB, 'Unassign');
  await jobs(OWN_JOB).waitFor({ state: 'detached' });
});

test('a job made without a network becomes the one that the back end makes of it', async () => {
  const form = page.locator('app-servicejob-create');
  const customer = form.getByRole('button', { name: 'Branch' });
  // Phones have the files of all screens; this browser gets them when they are opened first.
  await jobs('Create new job').click();
  await customer.click();
  await page.locator('app-picker').getByRole('button', { name: 'Cancel' }).click();
  await page.locator('app-picker').waitFor({ state: 'detached' });

  await page.context().setOffline(true);
  await form.getByRole('textbox', { name: 'Name', exact: true }).fill(NEW_JOB);
  await customer.click();
  await filter('app-picker', CUSTOMER);
  await rows('app-picker', CUSTOMER).first().click();
  await assertFits(page, 'the choice of a customer');
  await page.locator('app-picker').getByRole('button', { name: 'Ok' }).click();
  await page.locator('app-picker').waitFor({ state: 'detached' });
  await assertFits(page, 'the new job');
  await form.getByRole('button', { name: 'Create', exact: true }).click();
  await form.waitFor({ state: 'detached' });
  await filter('app-servicejob-select-component', NEW_JOB);
  // Still offline: name and customer can come from nowhere but the device.
  await jobs(NEW_JOB).filter({ hasText: CUSTOMER }).waitFor();
  await goBack('app-object-select');

  await page.context().setOffline(false);
  await synchronise(page);
  // Received only after the network is back, and sent with a number that the device made up: the
  // user name and 14 digits.
  const [{ body }] = await app.received('jobcreation');
  assert.match(String(body.accnumber), /^anna\d{14}$/);
  await whenIdle(page);
  await page.getByRole('tab', { name: 'Start' }).click();
  await openMenu('Aufträge');
  await filter('app-servicejob-select-component', NEW_JOB);
  // With the number of the back end.
  await jobs(NEW_JOB).filter({ hasText: /A-\d+/ }).waitFor();
  // The job of the device and that of the back end may stand side by side for a moment. Two rows,
  // or none, mean asking again until one is left.
  await until(
    'it is there once',
    () => jobs(NEW_JOB).count(),
    (count) => count === 1,
  );
  await goBack('app-object-select');
});

test('a ticket is finished in the list', async () => {
  const tickets = (text: string) => rows('app-deficiency-ticket-select-component', text);
  await openMenu('Mängel');
  await runOption(tickets(TICKET), 'Done');
  await confirm(TICKET, 'Finished');
  await tickets(TICKET).waitFor({ state: 'detached' });
  // The finished ticket has left the open ones and must turn up under the other segment.
  await page.locator('ion-segment-button').filter({ hasText: 'Finished' }).click();
  await tickets(TICKET).waitFor();
  await assertFits(page, 'the tickets');
  await goBack('app-object-select');
});
