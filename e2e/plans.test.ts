/*
 * Zooms a plan, opens a pin by touch and puts a new pin on the plan. Both tests use the same
 * phone, and the second begins on the plan that the first has opened. openPlan comes back only
 * when the plan is drawn and the app is idle, because the places that placeOf measures hold only
 * while nothing moves. At the end the pins in the back end are compared with each other.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { Page } from 'playwright-core';
import { JOB } from '../tools/backend/data/jobs.ts';
import { APP_FOR_TESTS, type Phone, RunningApp } from './lib/app.ts';
import { openPath, signIn, whenIdle } from './lib/roads.ts';
import { until } from './lib/until.ts';

const PLAN = 'Grundriss Haus A';
const OLD_PIN = 'Leitung undicht';
const NEW_PIN = 'Ventil klemmt';

let app: RunningApp;
let phone: Phone;
before(async () => {
  app = await RunningApp.start({}, APP_FOR_TESTS);
  phone = await app.phone();
  await signIn(app, phone.page);
});
after(() => app.close());

const planPage = (page: Page) => page.locator('app-plan-marker');
/**
 * The exact name, because a part of it would also match a longer one.
 */
const marker = (page: Page, name: string) => planPage(page).getByRole('button', { name, exact: true });
/** Not by its role: the page has none below the sheet of the pin. */
const selected = (page: Page, name: string) => page.locator(`.pinselected[aria-label="${name}"]`);

async function openPlan(page: Page): Promise<void> {
  // After a restart the app has to be up before it can be sent to another page.
  await page.getByRole('tab', { name: 'Start' }).waitFor();
  await openPath(page, `/feature/servicejob-detail/${JOB.heating}?OBJREF=kez/ServiceJob`);
  await page.locator('ion-segment-button').filter({ hasText: 'Files' }).click();
  const row = page.locator('app-object-detail .row').filter({ hasText: PLAN });
  // Only for what the device has: plans come by themselves.
  await row.getByRole('button', { name: 'Share' }).waitFor({ state: 'attached' });
  await row.click();
  await marker(page, OLD_PIN).waitFor();
  // The marker can be there before the plan is drawn, so both have to be waited for.
  await planPage(page).locator('ion-progress-bar').first().waitFor({ state: 'detached' });
  await whenIdle(page);
}

/** Two fingers move apart on the plan. */
async function spreadFingers(page: Page, distance: number): Promise<void> {
  const session = await page.context().newCDPSession(page);
  // Each place is the x of one finger, all at the same height, and its index is the id that ties
  // the events of a finger together. No places at all means that the fingers are lifted.
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...places: number[]) =>
    session.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: places.map((x, id) => ({ x, y: 400, id })),
    });
  await touch('touchStart', 100, 120);
  // The first finger rests at 100 while the second moves in steps of 10. With a distance of 60 it
  // ends at 180, so the gap grows from 20 to 80.
  for (let moved = 0; moved <= distance; moved += 10) await touch('touchMove', 100, 120 + moved);
  await touch('touchEnd');
  await session.detach();
}

/** The point of the marker that lies on the place of its pin. */
async function placeOf(page: Page, name: string): Promise<[x: number, y: number]> {
  const box = await marker(page, name).boundingBox();
  assert(box);
  // The middle of the lower edge. A box at 90, 200 that is 24 wide and 32 high gives 102, 232.
  return [box.x + box.width / 2, box.y + box.height];
}

test('a plan is zoomed with two fingers, and a tap beside a pin tells of it', async () => {
  const { page } = phone;
  await openPlan(page);
  const paper = planPage(page).locator('canvas');
  const widthBefore = await paper.evaluate(({ clientWidth }) => clientWidth);
  await spreadFingers(page, 60);
  // The gesture amounts to two steps of 1.2 each, rounded down to whole pixels: a width of 501
  // becomes 721. The width from before has to be measured ahead of the gesture and passed in.
  await page.waitForFunction(
    (width) => document.querySelector('app-plan-marker canvas')?.clientWidth === width,
    Math.floor(widthBefore * 1.2 ** 2),
  );
  await planPage(page).locator('ion-progress-bar').first().waitFor({ state: 'detached' });

  // Measured after the zoom, which has moved the pin.
  const [x, y] = await placeOf(page, OLD_PIN);
  await page.touchscreen.tap(x + 20, y - 16);
  const sheet = page.locator('ion-modal.show-modal');
  await sheet.getByRole('heading', { name: OLD_PIN }).waitFor();
  await selected(page, OLD_PIN).waitFor();
  // The sheet hears no tap beside it while it comes up. The page's title takes none.
  await until('the sheet is closed', async () => {
    // Looks before each tap, so that no tap follows once the sheet is gone.
    if (!(await sheet.count())) return true;
    await page.touchscreen.tap(200, 28);
    return false;
  });
  await page.locator('.pinselected').waitFor({ state: 'detached' });
});

test('a new pin survives that the app is killed, and reaches the back end once', async () => {
  // Needs the plan still open from the test before. The place is taken before the new pin is
  // begun, and is used for both taps.
  const [x, y] = await placeOf(phone.page, OLD_PIN);
  await planPage(phone.page).getByRole('button', { name: 'Create Planmarker' }).click();
  await phone.page.getByText('Tap into the plan').waitFor();
  // First somewhere else, then on another pin.
  await phone.page.touchscreen.tap(x + 50, y + 50);
  await phone.page.getByText('If the position is right').waitFor();
  // The second tap replaces the first, so the new pin ends up exactly on the old one.
  await phone.page.touchscreen.tap(x, y);
  await phone.page.getByRole('button', { name: 'Ok' }).click();

  const form = phone.page.locator('app-plan-marker-create-search');
  await form.getByLabel('Planmarkername').fill(NEW_PIN);
  await form.getByRole('radio', { name: 'Notiz' }).click();
  await form.getByRole('button', { name: 'Create' }).click();
  // The pin must be on the plan before the app is killed, as the sign that the device has it.
  await marker(phone.page, NEW_PIN).waitFor();
  await phone.kill();

  await phone.switchOn();
  await openPlan(phone.page);
  await planPage(phone.page).getByRole('button', { name: 'select' }).click();
  const list = phone.page.locator('app-picker');
  await list.getByText(NEW_PIN).click();
  await selected(phone.page, NEW_PIN).waitFor();

  // Waits until there is at least one such pin. Any further one lands in others and would mean
  // that the pin was sent twice.
  const [pin, ...others] = await until(
    'the back end has the pin',
    () => app.backend.company.pins.filter(({ name }) => name === NEW_PIN),
    ({ length }) => length,
  );
  assert.deepEqual(others, []);
  const old = app.backend.company.pins.find(({ name }) => name === OLD_PIN);
  assert(pin && old);
  assert.equal(pin.extfileid, old.extfileid);
  assert.equal(pin['color'], '#1971c2');
  // Both pins were set on the same point, but a tap hits whole pixels: a difference of 1.5 passes,
  // one of 2 does not. The values are converted first, as they may be texts.
  for (const side of ['locationx', 'locationy'])
    assert.ok(Math.abs(Number(pin[side]) - Number(old[side])) < 2, `${side}: ${String(pin[side])}`);
});
