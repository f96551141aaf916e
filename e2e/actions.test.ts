/*
 * Follows a user through menus, forms and notes, and checks where an entry, the button Back and
 * the browser's own step back lead. The app is started once for all tests and closed after them,
 * while each test asks it for a phone and signs in first. Between steps the tests wait until a
 * page is gone or the app is idle, because a tap during a change of pages could hit the wrong one.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import { JOB } from '../tools/backend/data/jobs.ts';
import { RunningApp } from './lib/app.ts';
import { fillInWizard, signIn, whenIdle } from './lib/roads.ts';
import { arriveAtFirstStop, openStops, takeOver } from './lib/tours.ts';

let app: RunningApp;
before(async () => {
  app = await RunningApp.start();
});
after(() => app.close());

test('a menu entry asks for the section of the job that it needs, and then opens its form', async () => {
  const { page } = await app.phone();
  await signIn(app, page);
  await page.getByText('Aufträge').click();
  await page.getByText('Heizverteiler montieren').click();
  await page.getByText('Messwerte').click();
  const alert = page.locator('ion-alert');
  await alert.getByRole('radio', { name: 'Haus A' }).click();
  await alert.getByRole('button', { name: 'Continue' }).click();
  // The form is there before the alert has faded.
  await alert.waitFor({ state: 'detached' });
  await page.getByRole('heading', { name: 'Messwerte' }).waitFor();
  await page.goBack();
  await page.getByText('Haus A').waitFor();

  // The route is set on the context because the map opens in a page of its own, which a route of
  // this page would not cover. The answer made up here spares the test the network.
  await page.context().route('https://maps.google.com/**', (route) => route.fulfill({ body: 'A map' }));
  await page.getByText('Navigation').click();
  // Listens before the click, since the popup may open before the click has returned.
  const mapOpens = page.waitForEvent('popup');
  await alert.getByRole('button', { name: 'Start navigation' }).click();
  const map = await mapOpens;
  await map.getByText('A map').waitFor();
  assert.match(new URL(map.url()).searchParams.get('daddr') ?? '', /Erlenmattstrasse/);
});

test('the browser goes back past a note that is saved, and from any page there is a way to the menu', async () => {
  const { page } = await app.phone();
  await signIn(app, page);
  await page.getByText('Aufträge').click();
  await page.getByText('Heizverteiler montieren').click();
  const jobMenu = page.locator('app-object-menu');
  await jobMenu.getByText('Notiz').click();
  await page.locator('app-note').getByLabel('Text').fill('Key at the desk');
  await page.getByRole('button', { name: 'Save' }).click();
  await page.locator('app-note').waitFor({ state: 'detached' });
  await whenIdle(page);
  // One step has to lead from the menu of the job to My Jobs. If the saved note had left an entry
  // in the history, the menu of the job would still be there.
  await page.goBack();
  await jobMenu.waitFor({ state: 'detached' });
  await page.getByRole('heading', { name: 'My Jobs' }).waitFor();

  await page.getByText('Heizverteiler montieren').click();
  await jobMenu.getByText('Details').click();
  const details = page.locator('app-object-detail');
  await details.getByRole('button', { name: 'Back' }).click();
  await details.waitFor({ state: 'detached' });
  // The browser's step brings the details up again, and their button then has to lead on to the
  // menu with the tab Start.
  await page.goBack();
  await details.getByRole('button', { name: 'Back' }).click();
  await page.getByRole('tab', { name: 'Start' }).waitFor();
});

test('the browser goes back past a report that is sent', async () => {
  const { page } = await app.phone();
  await signIn(app, page);
  await takeOver(page, 'Basel');
  await arriveAtFirstStop(page);
  await page.goBack();
  await page.locator('app-stop-detail').waitFor({ state: 'detached' });
  await openStops(page).first().click();
  await page.getByRole('button', { name: 'Complete delivery' }).waitFor();
});

test('a note from a menu inside the menu of a job is about that job, and Back leads through each menu once', async () => {
  const { page } = await app.phone();
  await signIn(app, page);
  await page.getByText('Arbeit beginnen').click();
  await fillInWizard(page, 'Bäder sanieren');
  // Ionic keeps the pages left behind in the document, marked as hidden. This finds just the page
  // in sight, so that equal titles and entries in the menus below it do not count.
  const top = page.locator('ion-app > ion-router-outlet > .ion-page:not(.ion-page-hidden)');
  const title = top.getByRole('heading', { level: 1 });
  const enter = async (entry: string, menu: string) => {
    await whenIdle(page);
    // Whoever taps twice wants one page.
    await top.getByText(entry).dblclick();
    // A second page from the double tap would show up later, when goBack presses Back once and
    // waits for the next menu.
    await title.getByText(menu).waitFor();
  };
  await enter('Forms', 'Forms');
  await enter('Nachtrag', 'My Jobs');
  await enter('Heizverteiler montieren', 'Heizverteiler montieren');
  await enter('Rapporte', 'Rapporte');
  await enter('Mengen', 'Mengen');

  const goBack = async (menu: string) => {
    await whenIdle(page);
    await top.getByRole('button', { name: 'Back' }).click();
    await title.getByText(menu).waitFor();
  };
  await goBack('Rapporte');
  await whenIdle(page);
  await top.getByText('Notiz').click();
  await page.locator('app-note').getByLabel('Text').fill('Key at the desk');
  await page.getByRole('button', { name: 'Save' }).click();
  const [{ body }] = await app.received('note');
  assert.equal(body['sjobid'], JOB.heating);
  await page.locator('app-note').waitFor({ state: 'detached' });
  // The calls of enter in reverse. Rapporte is not in the list because the first goBack has
  // already led there from Mengen.
  for (const menu of ['Heizverteiler montieren', 'My Jobs', 'Forms', 'Kez.app - Menu']) await goBack(menu);
});
