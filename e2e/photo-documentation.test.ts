/*
 * Takes two photos while the phone is offline, one for a tag and one for an archive, kills the app
 * and expects each to reach the server exactly once after the next start. Opening the job and its
 * menu comes first, while there is still a network. The photos wait in the phone's outbox, and the
 * server's list of actions shows what has arrived.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import { JOB as JOB_ID } from '../tools/backend/data/jobs.ts';
import { type Phone, RunningApp } from './lib/app.ts';
import { whenFilesAreKept } from './lib/kept-files.ts';
import { takePhoto, whenStored } from './lib/photos.ts';
import { openPath, signIn, synchronise, whenIdle } from './lib/roads.ts';

const JOB = 'Heizverteiler montieren';
const ARCHIVE = { id: 3, label: 'Anlagendokumentation' };
const TAG = { id: 12, label: 'Verteiler' };

let app: RunningApp;
let phone: Phone;
before(async () => {
  app = await RunningApp.start();
  phone = await app.phone('en-GB', { worksOffline: true });
  await phone.page.context().grantPermissions(['geolocation']);
  await phone.page.context().setGeolocation({ latitude: 47.5, longitude: 7.5 });
  await signIn(app, phone.page);
  await whenFilesAreKept(phone.page);
});
after(() => app.close());

/**
 * Looks at once and does not wait, so it can also show that nothing has come.
 */
const received = () => app.backend.actions.filter(({ endpoint }) => endpoint === 'photodoc');

test('photos taken without a network reach the server once, though the app is killed', async () => {
  const { page } = phone;
  const start = page.locator('app-homescreen');
  await start.getByText('Aufträge', { exact: true }).click();
  await page.locator('app-servicejob-select-component .row').filter({ hasText: JOB }).first().click();
  const menu = page.locator('app-object-menu');
  await menu.getByText('Fotos').waitFor();
  await phone.setOffline(true);

  await menu.getByText('Fotos').click();
  const tags = page.locator('app-tag-select');
  await tags.getByText('Technikraum').click();
  const tag = tags.locator('.row').filter({ hasText: TAG.label });
  // The row shows the number of photos: it is picked while it has 0 and has to show 1 afterwards,
  // still without a network.
  await tag.filter({ hasText: '0' }).click();
  await takePhoto(page, '1 Photo');
  await whenStored(page);
  await tag.filter({ hasText: '1' }).waitFor();

  // Goes to the other screen without a restart, so the job stays the chosen one: the second photo
  // is expected with the same `objId`.
  await openPath(page, '/feature/photodocu');
  const screen = page.locator('app-photo-docu');
  await screen.getByText(ARCHIVE.label).click();
  await screen.getByLabel('Comment').fill('Door');
  await takePhoto(page, 'Take a photo');
  await whenStored(page);
  await phone.kill();
  // Nothing may have arrived before the network is back, or the rest would not prove that the
  // photos outlived the kill.
  assert.deepEqual(received(), []);

  await phone.setOffline(false);
  await phone.switchOn();
  await app.received('photodoc', 2);
  // It begins with what still waits.
  await synchronise(phone.page);
  await whenIdle(phone.page);
  const photos = received().map(({ body: { objId, tagId, arId, comment, latitude } }) => {
    return { objId, tagId, arId, comment, latitude };
  });
  // The position is set as the number 47.5 and arrives as text.
  const common = { objId: JOB_ID.heating, latitude: '47.5' };
  assert.deepEqual(photos, [
    { ...common, tagId: TAG.id, arId: undefined, comment: undefined },
    { ...common, tagId: undefined, arId: ARCHIVE.id, comment: 'Door' },
  ]);
});
