import { readFileSync } from 'node:fs';
import { after, before, test } from 'node:test';
import type { Page } from 'playwright-core';
import { APP_FOR_TESTS, type Phone, RunningApp, SMALLEST_DISPLAY } from './lib/app.ts';
import { assertFits } from './lib/layout.ts';
import { enterLogin, enterSentCode, enterServer, firstSynchronisation } from './lib/roads.ts';
import { until } from './lib/until.ts';

const ROUTES = new URL('../src/app/_routing/feature.routes.ts', import.meta.url);

/** Of every screen that has a path of its own: a new one is checked without a word here. */
const FEATURES = [...readFileSync(ROUTES, 'utf8').matchAll(/path: '([^']+)'/g)].map(
  ([, path = '']) => `/feature/${path.replace(/:\w+/g, '1')}`,
);

/** What shows nothing without an object, by the entries that lead there. */
const WAYS = [
  ['Aufträge', 'A-5001', 'Details'],
  ['Aufträge', 'A-5001', 'Unterlagen'],
  ['Aufträge', 'A-5001', 'Pläne'],
  ['Kunden', 'Hotel Rheinblick', 'Details'],
  ['Mängel', 'Leitung undicht', 'Details'],
  ['Formulare'],
  ['Aufträge', 'A-5001', 'Messwerte'],
];

/** Those with the longest words. */
const LANGUAGES = ['fr-CH', 'de-CH'];

let app: RunningApp;
let phone: Phone;
before(async () => {
  // It also shows the screens that a browser is refused.
  app = await RunningApp.start({}, APP_FOR_TESTS);
  phone = await app.phone('en-GB', { display: SMALLEST_DISPLAY });
});
after(() => app.close());

/** Ends when the page, or the alert that refuses it, is there. One that leads elsewhere at once may bring neither. */
async function open(page: Page, address: string): Promise<void> {
  await page.evaluate(
    (url) =>
      new Promise<void>((resolve) => {
        const observer = new MutationObserver((changes) => {
          const isShown = changes.some(
            ({ target, addedNodes }) =>
              addedNodes.length && target instanceof Element && target.matches('ion-router-outlet, ion-app'),
          );
          if (!isShown) return;
          observer.disconnect();
          resolve();
        });
        observer.observe(document.body, { childList: true, subtree: true });
        setTimeout(resolve, 3000);
        history.pushState({}, '', url);
        dispatchEvent(new PopStateEvent('popstate', { state: {} }));
      }),
    address,
  );
}

/** An address may be refused with an alert, which may come late and closes by itself when the next page opens. */
async function closeAlerts(page: Page): Promise<void> {
  const alert = page.locator('ion-alert');
  const close = alert.locator('button').first();
  await until('no alert is left', async () => {
    if (!(await alert.count())) return true;
    await close.click({ timeout: 1000 }).catch(() => undefined);
    return false;
  });
}

/** All of them on a small phone with type of twice the size. */
test('the screens of the sign-in fit', async () => {
  for (const language of LANGUAGES) {
    await phone.switchOff();
    await phone.switchOn(language);
    await phone.page.locator('app-login').waitFor();
    await assertFits(phone.page, `${language}: login`);
    await open(phone.page, '/server-settings');
    await assertFits(phone.page, `${language}: server settings`);
  }

  await phone.switchOff();
  await phone.switchOn('en-GB');
  const { username, password } = app.backend.login;
  await enterLogin(phone.page, username, password);
  await enterServer(phone.page, app.backend.url);
  await phone.page.getByText('Token Entry').waitFor();
  await assertFits(phone.page, 'the entry of the code');
  await enterSentCode(app, phone.page);
  await firstSynchronisation(phone.page);
});

test('the menus and their questions fit', async () => {
  for (const language of LANGUAGES) {
    await phone.switchOff();
    await phone.switchOn(language);
    const { page } = phone;
    const tabs = page.locator('ion-tab-button');
    await tabs.first().waitFor();
    for (const tab of await tabs.all()) {
      await tab.click();
      await assertFits(page, `${language}: ${await tab.innerText()}`);
    }
    for (const question of [/^Zurück|^Réinit/, /^Abmelden|^Déconn|^Se déconn/]) {
      const entry = page.locator('app-list .tappable').filter({ visible: true, hasText: question });
      await entry.click();
      await page.locator('ion-alert').waitFor();
      await assertFits(page, `${language}: the question of ${await entry.innerText()}`);
      await closeAlerts(page);
    }
  }
});

test('every screen with a path of its own fits', async () => {
  const { page } = phone;
  for (const address of FEATURES) {
    await open(page, address);
    await assertFits(page, address);
    await closeAlerts(page);
  }
});

test('the screens of an object fit', async () => {
  const { page } = phone;
  for (const way of WAYS) {
    await page.goto(app.url);
    for (const entry of way) {
      await page.getByText(entry).filter({ visible: true }).first().click();
      await assertFits(page, way.slice(0, way.indexOf(entry) + 1).join(' > '));
    }
  }
  await page.getByRole('radio', { name: 'Haus A' }).waitFor();
  await assertFits(page, 'a question with options');
});
