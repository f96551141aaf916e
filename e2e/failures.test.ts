/*
 * Provokes failures and checks what the user gets to see: errors that nothing handled, a refused
 * request, stored data that cannot be read, scripts that do not load and a menu with broken parts.
 * Each test asks the shared app for a phone, breaks one thing and looks for the alert or notice,
 * or makes sure that none is there. Several reload the page, since the damage shows when the app
 * starts.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import { RunningApp } from './lib/app.ts';
import { signIn } from './lib/roads.ts';

let app: RunningApp;
before(async () => {
  app = await RunningApp.start();
});
after(() => app.close());

/**
 * The loop below makes a test of each entry, so another language needs just another line here.
 */
const LANGUAGES = [
  { locale: 'de-CH', title: 'Fehler', exportLog: 'Log exportieren' },
  { locale: 'fr-CH', title: 'Erreur', exportLog: 'Exporter le journal' },
];

for (const { locale, title, exportLog } of LANGUAGES)
  test(`shows a failure that nothing handled in the language ${locale}, with a way to report it`, async () => {
    const { page } = await app.phone(locale);
    // The picture shows that the app is up; an error raised earlier might come before anything
    // listens for it.
    await page.getByAltText('Kez.app').last().waitFor();
    // The timer lets the error happen outside the call. A rejected promise given back to evaluate
    // would be handled there and fail the test instead of reaching the app.
    await page.evaluate(() => setTimeout(() => Promise.reject(new Error('Wheel fell off'))));
    const alert = page.locator('ion-alert');
    await alert.getByText('Wheel fell off').waitFor();
    await alert.getByText(title, { exact: true }).waitFor();
    await alert.getByRole('button', { name: exportLog }).waitFor();
  });

test('shows what the server says of a refused request as plain text', async () => {
  const { page } = await app.phone('en-GB');
  await page.getByAltText('Kez.app').last().waitFor();
  await page.evaluate(() => {
    const failure: unknown = { status: 400, error: { message: 'Car <b>7</b> is in use' } };
    // eslint-disable-next-line @typescript-eslint/prefer-promise-reject-errors -- as the app's requests do
    setTimeout(() => Promise.reject(failure));
  });
  // The tags have to be readable as they are. Taken as markup they would vanish, the text would be
  // "Car 7 is in use", and nothing would match.
  await page.locator('ion-alert').getByText('Car <b>7</b> is in use').waitFor();
});

test('starts without what it cannot read, says so, and gets it back with a synchronisation', async () => {
  const { page } = await app.phone();
  await signIn(app, page);
  // What an entry half written by a dying phone would look like; an older version kept it here.
  await page.evaluate(() => localStorage.setItem('_cap_menu', '{"mainMenu": {"ite'));
  // The alert hides them from the accessibility tree, and may come at the first start already.
  const settings = page.locator('ion-tab-button', { hasText: 'Settings' });
  await page.reload();
  await settings.waitFor();
  await page.reload();
  const alert = page.locator('ion-alert');
  await alert.getByText('could no longer be read').waitFor();
  await settings.waitFor();
  await alert.getByRole('button', { name: 'Synchronize' }).click();
  // Found by role this time, which works only once the alert is gone and the tabs are back in the
  // accessibility tree.
  await page.getByRole('tab', { name: 'Start' }).waitFor();
});

test('says that it cannot start only when its code is missing', async () => {
  const { page } = await app.phone();
  const notice = page.getByText('The app could not start');
  // The script runs at each later load before those of the page, so both reloads below get the
  // missing picture and the restless layout.
  await page.addInitScript(() => {
    addEventListener('DOMContentLoaded', () => {
      const picture = Object.assign(new Image(), { src: '/assets/missing.png' });
      document.body.append(picture);
      // The browser reports a layout that settles one frame later as an error of the page.
      new ResizeObserver(() => (picture.style.width = `${picture.offsetWidth + 1}px`)).observe(picture);
    });
  });
  await page.reload();
  await page.locator('app-login').waitFor();
  // Counting does not wait, so the login has to be there first; only then is it certain that the
  // app has started in spite of both errors.
  assert.equal(await page.locator('body.start-failed').count(), 0);

  // With all script files refused, the notice has to appear without any help from them.
  await page.route('**/*.js', (route) => route.abort());
  await page.reload();
  await notice.waitFor();
});

test('shows the menu around what is broken in it', async () => {
  const { page } = await app.phone();
  const icon = { icon: 5 };
  const entry = { kind: 'menuitem', label: { text: 'Sound', plaintext: true } };
  // Nothing at all, an entry with the state 10, one with a number as its icon, and an intact one,
  // so that what is odd stands before what has to be shown.
  const items = [null, { ...entry, visibility: { state: 10 } }, { ...entry, ...icon }, entry];
  const body = {
    mainMenu: { type: 'homescreen', label: 'Start', toolbars: [{ start: 'Today' }], items, ...icon },
    settingsMenu: { items: [null], toolbars: 5 },
    extraMenues: null,
  };
  // Set before the user signs in, so that the phone gets this menu from the start.
  app.backend.switches.set('menudefinition', { body });
  await signIn(app, page);
  await page.reload();
  await page.getByRole('button', { name: 'Sound' }).waitFor();
  await page.getByRole('tab', { name: 'Settings' }).click();
  await page.getByText('Logout').waitFor();
  // What is broken in the menu must not leave an alert behind.
  await page.locator('ion-alert').waitFor({ state: 'detached' });
});
