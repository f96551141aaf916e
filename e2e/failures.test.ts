import { after, before, test } from 'node:test';
import { RunningApp } from './lib/app.ts';
import { signIn } from './lib/roads.ts';

let app: RunningApp;
before(async () => {
  app = await RunningApp.start();
});
after(() => app.close());

const LANGUAGES = [
  { locale: 'de-CH', title: 'Fehler', exportLog: 'Log exportieren' },
  { locale: 'fr-CH', title: 'Erreur', exportLog: 'Exporter le journal' },
];

for (const { locale, title, exportLog } of LANGUAGES)
  test(`shows a failure that nothing handled in the language ${locale}, with a way to report it`, async () => {
    const { page } = await app.phone(locale);
    await page.getByAltText('Kez.app').last().waitFor();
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
  await page.locator('ion-alert').getByText('Car <b>7</b> is in use').waitFor();
});

test('gets out of a start that failed: synchronises and loads again', async () => {
  const { page } = await app.phone();
  await signIn(app, page);
  // What an entry half written by a dying phone would look like; an older version kept it here.
  await page.evaluate(() => localStorage.setItem('_cap_worktypes', '[{"id": 1, "la'));
  await page.reload();
  await page.getByRole('tab', { name: 'Start' }).waitFor();
  await page.reload();
  await page.getByText('Failed initializing app').waitFor();
  await page.getByRole('button', { name: 'Try again' }).click();
  await page.getByText('App initialized').waitFor();
  await page.getByText('App initialized').waitFor({ state: 'detached' });
  await page.getByRole('tab', { name: 'Start' }).waitFor();
});
