/*
 * Checks the list of stops on one phone: its scroll position, and sorting that is saved,
 * cancelled, left untouched or abandoned. The setup signs in, takes over the first tour and opens
 * the list. The tests share that page, so each must end with the list usable for the next one and
 * without handles. Orders are compared by the titles in sight, read again until they match or the
 * wait gives up.
 */
import { after, before, test } from 'node:test';
import { isDeepStrictEqual } from 'node:util';
import type { Locator, Page } from 'playwright-core';
import { menuDefinition } from '../tools/backend/data/menu.ts';
import { RunningApp } from './lib/app.ts';
import { openPath, signIn } from './lib/roads.ts';
import { until } from './lib/until.ts';

let app: RunningApp;
let page: Page;
before(async () => {
  app = await RunningApp.start();
  const { stopMenu } = menuDefinition;
  // Then the list has the same rows while the stops are sorted.
  app.backend.switches.set('menudefinition', {
    body: {
      ...menuDefinition,
      stopMenu: { ...stopMenu, params: { ...stopMenu.params, hideFinishTourInList: 'true' } },
    },
  });
  // The parentheses are needed: without them the line would begin a block and not an assignment to
  // the shared page.
  ({ page } = await app.phone());
  await signIn(app, page);
  await page.getByText('Tour übernehmen').click();
  await page.locator('app-tour-select .row').first().click();
  await page.locator('app-dyn-form-modal').getByLabel('Kilometerstand').fill('1200');
  await page.getByRole('button', { name: 'Submit' }).click();
  await page.getByRole('tab', { name: 'Stopps' }).click();
});
after(() => app.close());

/**
 * The locator is built at each call and skips rows that are in the page but hidden, which would
 * otherwise add titles to the order.
 */
const stops = (): Locator => page.locator('app-stop-menu .row .title').filter({ visible: true });

/** The screen is drawn a moment after the tap. */
async function assertOrder(expected: readonly string[]): Promise<void> {
  await until(
    `the order is ${expected.join(', ')}`,
    () => stops().allInnerTexts(),
    (shown) => isDeepStrictEqual(shown, expected),
  );
}

async function startReordering(): Promise<void> {
  await page.getByRole('button', { name: 'Functions' }).click();
  await page.locator('ion-action-sheet').getByRole('button', { name: 'Reorder' }).click();
  // While the sheet is still closing it can lie over the list and catch the next tap.
  await page.locator('ion-action-sheet').waitFor({ state: 'detached' });
}

async function moveFirstDown(): Promise<void> {
  await page.locator('app-stop-menu .handle').first().press('ArrowDown');
}

/**
 * Save asks first, and the name picks the reply in that alert. So answer('Cancel') also taps Save
 * in the header, then declines.
 */
async function answer(name: string): Promise<void> {
  await page.locator('app-stop-menu ion-header').getByRole('button', { name: 'Save' }).click();
  await page.locator('ion-alert').getByRole('button', { name }).click();
  await page.locator('ion-alert').waitFor({ state: 'detached' });
}

test('the list is where it was when the driver comes back from a stop', async () => {
  await stops().first().waitFor();
  const list = page.locator('app-stop-menu .scroller');
  const scrollTop = () => list.evaluate((element) => element.scrollTop);
  await list.evaluate((element) => (element.scrollTop = 100));
  await stops().nth(3).click();
  // The first return is checked by scroll position alone, so the detail has to be gone before it
  // is measured.
  await page.locator('app-stop-detail ion-back-button').click();
  await page.locator('app-stop-detail').waitFor({ state: 'detached' });
  await until('the list is where it was', scrollTop, (top) => top === 100);
});

test('a handle that is touched only makes no new order', async () => {
  await stops().first().waitFor();
  await startReordering();
  const handle = page.locator('app-stop-menu .handle').first();
  await handle.click();
  // No alert is answered here: with an unchanged order, Save ends the sorting at once, and the
  // vanished handle shows it.
  await page.locator('app-stop-menu ion-header').getByRole('button', { name: 'Save' }).click();
  await handle.waitFor({ state: 'detached' });
});

test('the driver sorts the stops, and only a saved order stays', async () => {
  await stops().first().waitFor();
  const before = await stops().allInnerTexts();
  // Swaps the first two titles and keeps the rest: A, B, C, D becomes B, A, C, D, which is what
  // one ArrowDown on the first handle does.
  const [first = '', second = '', ...others] = before;
  const moved = [second, first, ...others];

  await startReordering();
  await moveFirstDown();
  await assertOrder(moved);
  await answer('Cancel');
  // The old order must be back before the handles are gone, and the second round starts from it,
  // so the same moved list is right for both.
  await assertOrder(before);
  await page.locator('app-stop-menu .handle').first().waitFor({ state: 'detached' });

  await startReordering();
  await moveFirstDown();
  await answer('Save');
  await page.locator('app-stop-menu .handle').first().waitFor({ state: 'detached' });
  await assertOrder(moved);
  await app.received('reorderstops');
});

test('sorting ends when the driver leaves the list', async () => {
  await startReordering();
  // Leaves in the middle of sorting, with neither Save nor Cancel. After going back, the handles
  // must be gone without an answer from the driver.
  await openPath(page, '/feature/stock');
  await page.locator('app-stock .row').first().waitFor();
  await page.goBack();
  await page.locator('app-stop-menu .handle').first().waitFor({ state: 'detached' });
  await page.getByRole('tab', { name: 'Tour' }).click();
  await page.getByText('Tour beenden').waitFor();
});
