/*
 * Drives one phone through a working day and then compares the requests that the backend received
 * with the list DAY. The test and its helpers share one app and one phone, started once before the
 * test. The helpers read the page from the phone on each call, so nothing holds on to a page from
 * before the restart in the middle of the day. The steps build on each other: each one taps an
 * entry that the state left by the earlier ones must offer.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import { JOB } from '../tools/backend/data/jobs.ts';
import { TOUR } from '../tools/backend/data/tours.ts';
import { type Phone, RunningApp } from './lib/app.ts';
import { whenFilesAreKept } from './lib/kept-files.ts';
import { fillInWizard, signIn, whenIdle } from './lib/roads.ts';

let app: RunningApp;
let phone: Phone;
before(async () => {
  app = await RunningApp.start();
  phone = await app.phone('en-GB', { worksOffline: true });
});
after(() => app.close());

async function tap(entry: string): Promise<void> {
  const { page } = phone;
  await whenIdle(page);
  // A click in Playwright fails when several elements match, so hidden ones with the same text are
  // sorted out first.
  await page.getByText(entry, { exact: true }).filter({ visible: true }).click();
}

async function answer(question: string, button: string): Promise<void> {
  const alert = phone.page.locator('ion-alert').filter({ hasText: question });
  await alert.getByRole('button', { name: button }).click();
  // A closing alert would still lie over the page and could catch the next tap.
  await alert.waitFor({ state: 'detached' });
}

async function report(entry: string, ...choices: string[]): Promise<void> {
  await tap(entry);
  await fillInWizard(phone.page, ...choices);
}

/**
 * The order counts as much as the content. Members are the least that a body must hold, so the
 * empty object at the end accepts any body.
 */
const DAY: [endpoint: string, members: Record<string, unknown>][] = [
  ['startofwork', { selected_pt: 4, carlabel: 'BS 104 211' }],
  ['traveldepart', { selected_sjobid: JOB.heating, jobsectionid: 603, pt_real: 4 }],
  ['travelarrive', { sjobid: JOB.heating }],
  ['startofpause', { sjobid: JOB.heating }],
  ['endofpause', { sjobid: JOB.heating }],
  ['changeofservicejob', { sjobid: JOB.heating, selected_sjobid: JOB.bathrooms, jobsectionid: 610 }],
  ['endofservicejob', { sjobid: JOB.bathrooms }],
  ['dynform', { objId: TOUR.delivery }],
  ['tourdepart', { tourkezid: TOUR.delivery }],
  ['endoftour', { tourkezid: TOUR.delivery }],
  ['tourend', { currenttourid: TOUR.delivery }],
  ['endofwork', {}],
];

test('a whole day arrives complete and in order, though the network and the app fail in between', async () => {
  await whenFilesAreKept(phone.page);
  await signIn(app, phone.page);
  await report('Arbeit beginnen', 'Workplace', 'BS 104 211');
  await report('Abfahrt', 'Heizverteiler montieren', 'Haus A', 'Erdgeschoss', 'Technikraum');
  await app.received('traveldepart');

  // From here until the network returns, five reports pile up on the phone: arrival, start and end
  // of the pause, change of job and end of job. The reload meets one of them unsent, the kill
  // three.
  await phone.setOffline(true);
  await report('Ankunft');
  await phone.page.reload();
  await report('Pause beginnen');
  await report('Pause beenden');
  // It is on the device's storage once the menu shows it.
  await phone.page.getByText('Pause beginnen').waitFor();
  await phone.kill();
  await phone.switchOn();
  await tap('Auftrag wechseln');
  await answer('photo', 'Continue');
  await fillInWizard(phone.page, 'Bäder sanieren', 'Gebäude West', 'Station 1');
  await tap('Auftrag beenden');
  await answer('photo', 'Continue');
  await fillInWizard(phone.page);
  await phone.setOffline(false);

  await tap('Tour übernehmen');
  await phone.page.locator('app-take-over-tour .row').first().click();
  await phone.page.getByLabel('Kilometerstand').fill('42000');
  await phone.page.getByRole('button', { name: 'Submit' }).click();
  await report('Tour starten');
  await tap('Tour beenden');
  await answer('Fahrzeugkontrolle', 'Continue');
  await answer('open stops', 'Lock');
  await fillInWizard(phone.page);
  await phone.page.getByRole('tab', { name: 'Start', selected: true }).waitFor();
  await report('Arbeit beenden');
  // The list of actions is read only after the last report has arrived; earlier it could be too
  // short.
  await app.received('endofwork');

  const day = app.actions;
  assert.deepEqual(
    day.map(({ endpoint }) => endpoint),
    DAY.map(([endpoint]) => endpoint),
  );
  DAY.forEach(([, members], index) => assert.partialDeepStrictEqual(day[index]?.body, members));
  const times = day.map(({ body }) => Number(body['ts']));
  // Equal neighbours pass: 5, 5, 7 is in order, 7, 5 is not.
  assert.deepEqual(times, times.toSorted());
});
