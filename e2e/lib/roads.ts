import type { Locator, Page } from 'playwright-core';
import type { RunningApp } from './app.ts';
import { until } from './until.ts';

declare const openPage: (url: string) => Promise<boolean>;

export async function enterLogin(page: Page, username: string, password: string): Promise<void> {
  await page.getByLabel('Username').fill(username);
  await enterPassword(page, password);
}

export async function enterPassword(page: Page, password: string): Promise<void> {
  await page.getByLabel('Password', { exact: true }).fill(password);
  await page.getByRole('button', { name: 'Login' }).click();
}

export async function enterServer(page: Page, backendUrl: string): Promise<void> {
  const { protocol, hostname, port } = new URL(backendUrl);
  await page.getByLabel('Host:').fill(`${protocol}//${hostname}`);
  await page.getByLabel('Port:').fill(port);
  await save(page);
}

async function save(page: Page): Promise<void> {
  await whenIdle(page);
  await page.getByRole('button', { name: 'Save' }).click();
}

export async function enterDeviceCode(page: Page, code: string): Promise<void> {
  await page.getByRole('textbox', { name: '8-digit number' }).fill(code);
  await save(page);
}

/** The page shows before the text message has come. */
export async function enterSentCode(app: RunningApp, page: Page): Promise<void> {
  const code = await until('the text message has come', () => app.backend.smsCode);
  await enterDeviceCode(page, code ?? '');
}

/** From the first start of the app to its main menu. */
export async function signIn(app: RunningApp, page: Page): Promise<void> {
  const { username, password } = app.backend.login;
  await enterLogin(page, username, password);
  await enterServer(page, app.backend.url);
  await page.getByText('Token Entry').waitFor();
  await enterSentCode(app, page);
  await firstSynchronisation(page);
}

/** The server's menu comes in the middle of it, and the indicator stays to its end. */
export async function firstSynchronisation(page: Page): Promise<void> {
  await page.getByRole('tab', { name: 'Start' }).waitFor();
  await whenIdle(page);
}

/** Ends when it has begun: `whenIdle` then waits for its end. */
export async function synchronise(page: Page): Promise<void> {
  await page.getByRole('tab', { name: 'Settings' }).click();
  await page.getByText('Synchronize').click();
  // A fast machine may be done before anybody looks.
  const begins = page.evaluate(indicatorComes);
  await page.locator('ion-alert').getByRole('button', { name: 'Confirm' }).click();
  await begins;
}

/** Runs in the browser. */
function indicatorComes(): Promise<void> {
  return new Promise((resolve) => {
    const observer = new MutationObserver(() => {
      if (!document.querySelector('ion-loading')) return;
      observer.disconnect();
      resolve();
    });
    observer.observe(document.body, { childList: true, subtree: true });
  });
}

/**
 * Through the wizard with the values that its screens come with. Taps these rows of its lists, one after the other, and
 * then the first entry of each further list.
 */
export async function goToLastStep(page: Page, ...choices: string[]): Promise<void> {
  const wizard = page.locator('app-generic-remote-action');
  const next = wizard.getByRole('button', { name: 'Next', exact: true });
  for (const choice of choices) {
    const row = wizard.locator('.row').filter({ hasText: choice });
    await tapUntil(row, next);
    await row.click();
  }
  await tapUntil(wizardSend(page), next.or(wizard.getByRole('listitem')));
}

const wizardSend = (page: Page) =>
  page.locator('app-generic-remote-action').getByRole('button', { name: 'Send', exact: true });

async function tapUntil(target: Locator, next: Locator): Promise<void> {
  const end = Date.now() + 30_000;
  // The screen may change between a look and a tap.
  while (!(await target.isVisible()) && Date.now() < end)
    await next
      .first()
      .click({ timeout: 1000 })
      .catch(() => undefined);
}

/** Ends when the user is back in the menu and the report is stored. */
export async function fillInWizard(page: Page, ...choices: string[]): Promise<void> {
  await goToLastStep(page, ...choices);
  await wizardSend(page).click();
  await page.locator('app-generic-remote-action').waitFor({ state: 'detached' });
  await whenIdle(page);
}

/** Opens a screen over the present one, as the app's own links do, without a new start. */
export async function openPath(page: Page, path: string): Promise<void> {
  await whenIdle(page);
  await page.evaluate((address) => {
    history.pushState({}, '', address);
    dispatchEvent(new PopStateEvent('popstate', { state: {} }));
  }, path);
}

/**
 * Waits for the end of what takes all taps: the start, work under the indicator, and a page that still slides in. The start
 * opens a page, too: one that is opened before its end would lose against it.
 */
export async function whenIdle(page: Page): Promise<void> {
  const busy = '#splash, ion-loading, .ion-page-invisible, .ion-page[style*="pointer-events"]';
  await page.locator(busy).first().waitFor({ state: 'detached' });
}

/** Opens a form, by default one of the user, ready to be filled in. Needs the app for tests. */
export async function openForm(page: Page, id: number, targetRef = 'kez/Employee'): Promise<void> {
  const address = `/feature/dyn-form?dynFormId=${id}&targetRef=${targetRef}`;
  await whenIdle(page);
  await page.evaluate((url) => openPage(url), address);
  await page.getByRole('button', { name: 'Submit' }).waitFor();
  await whenIdle(page);
}
