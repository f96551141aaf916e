/*
 * Measures the tables inside forms in a real browser: what stays in sight while scrolling,
 * turning, enlarging type or typing long entries. Each test opens a phone of its own, with the
 * display it needs, so none depends on another. Geometry is read inside the page through evaluate
 * and mostly polled with until, because scrolling and layout settle after the action that caused
 * them. The question whether a field can really be seen goes to isFocusInSight, which asks the
 * browser what is drawn on top at the field's edges.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { Locator, Page } from 'playwright-core';
import { FORM } from '../tools/backend/data/forms.ts';
import { APP_FOR_TESTS, type PhoneOptions, RunningApp, SMALLEST_DISPLAY } from './lib/app.ts';
import { openForm, signIn, whenIdle } from './lib/roads.ts';
import { until } from './lib/until.ts';

let app: RunningApp;

before(async () => {
  app = await RunningApp.start({}, APP_FOR_TESTS);
});
after(() => app.close());

async function openTable(options?: PhoneOptions): Promise<Page> {
  const { page } = await app.phone('en-GB', options);
  await signIn(app, page);
  await openForm(page, FORM.inventory);
  return page;
}

/** One finger, sideways. */
async function swipe(page: Page, from: number, to: number): Promise<void> {
  // Touch events are sent over the Chrome DevTools Protocol, so this works in Chromium only.
  const finger = await page.context().newCDPSession(page);
  // Moves 10 pixels at a time towards the target. The distance has to be a multiple of 10, or x
  // never equals the end value and the loop does not stop. From 350 to 210 it sends 15 events, the
  // first a touchStart and the last a touchMove at 210.
  const step = Math.sign(to - from) * 10;
  for (let x = from; x !== to + step; x += step)
    await finger.send('Input.dispatchTouchEvent', {
      type: x === from ? 'touchStart' : 'touchMove',
      touchPoints: [{ x, y: 600 }],
    });
  await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
}

test('keeps the name in sight, with a column right beside it, and leads to the row that lacks an answer', async () => {
  const page = await openTable();
  // Nine rows must be drawn first, so that the finger at height 600 meets the table.
  await page.locator('app-row.drawn').nth(8).waitFor();
  await swipe(page, 350, 210);
  // The browser scrolls in its own time.
  await until('all rows have moved by the same, with a column right beside the name', () =>
    page.evaluate(() => {
      // Rounded, because scrollLeft can be a fraction and the rows are compared for equality.
      const parts = [...document.querySelectorAll('app-rows .part')].map(({ scrollLeft }) =>
        Math.round(scrollLeft),
      );
      const headings = [...document.querySelectorAll('[role=columnheader]')];
      // Without a name heading this is NaN, and as every comparison with NaN is false, the wait
      // goes on instead of passing.
      const name = headings.find((heading) => heading.matches('.name'))?.getBoundingClientRect().right ?? NaN;
      const isBeside = headings.some((heading) => Math.abs(heading.getBoundingClientRect().left - name) < 2);
      return parts.every((left) => left > 0 && left === parts[0]) && isBeside;
    }),
  );

  // Half under the name, it would count as visible for the browser.
  await page.getByLabel('Bemerkung').nth(2).focus();
  // The focus comes from another field of the same row, so the table may have to scroll sideways
  // to show this one.
  await page.getByLabel('Bestand').nth(2).focus();
  await until('the field is in sight', () => page.evaluate(isFocusInSight));

  await page.getByRole('button', { name: 'Submit' }).click();
  await page.locator('app-row', { hasText: 'Bohrer 119 mm' }).locator('small.app-error').waitFor();
  await until('the message is in sight', () =>
    page.evaluate(() => {
      // The left limit of 40 percent of the width keeps a message that lies under the name column
      // from counting as seen.
      const place = document.querySelector('app-rows small.app-error')?.getBoundingClientRect();
      return (
        !!place && place.left > innerWidth * 0.4 && place.right <= innerWidth && place.bottom < innerHeight
      );
    }),
  );
  await whenIdle(page);
  // Counted once the page is idle, as rows drawn for a passing scroll position would raise the
  // number.
  assert.ok((await page.locator('app-row.drawn').count()) < 60, 'draws rows far from the screen');
});

test('leaves the user at the rows they look at when the phone is turned', async () => {
  const page = await openTable();
  // The focus stays in the first row while the thirteenth is scrolled into view. If turning the
  // phone made the table follow the focus, isFocusInSight would become true and the last assertion
  // would fail.
  await page.getByLabel('Bestand').first().focus();
  await page
    .locator('app-row.drawn')
    .nth(12)
    .evaluate((row) => row.scrollIntoView());
  const tracks = () =>
    page.locator('app-rows').evaluate((rows) => rows.style.getPropertyValue('--table-tracks'));
  const upright = await tracks();
  assert.equal(await page.evaluate(isFocusInSight), false);
  await page.setViewportSize({ width: 844, height: 390 });
  // Changed column tracks show that the table has reacted to the new size. Checking the focus
  // earlier would prove nothing.
  await until('the columns are wider', tracks, (seen) => seen !== upright);
  assert.equal(await page.evaluate(isFocusInSight), false);
});

test('shows choices to their last word', async () => {
  const { page } = await app.phone('en-GB', { display: SMALLEST_DISPLAY });
  await signIn(app, page);
  await openForm(page, FORM.crewTimes);
  const choice = page.locator('app-rows ion-select').first();
  await choice.click();
  const option = page.locator('ion-popover').getByText('Arbeit beim Kunden');
  // Text that is cut off has more content than room: scrollWidth is then larger than clientWidth.
  // It is checked in the open list and again in the closed field.
  const isWhole = (text: Locator) =>
    text.evaluate(({ scrollWidth, clientWidth }) => scrollWidth <= clientWidth);
  assert.ok(await isWhole(option));
  await option.click();
  const text = choice.locator('[part=text]');
  await text.getByText('Arbeit beim Kunden').waitFor();
  assert.ok(await isWhole(text));
});

test('gives the name a line of its own in large type, below the whole heading', async () => {
  const page = await openTable({ display: { width: 390, height: 844, typeScale: 2 } });
  const row = page.locator('app-row.drawn').first();
  const name = await row.locator('.name').boundingBox();
  const amount = await row.getByLabel('Bestand').boundingBox();
  // Of 390 pixels the name takes more than 300, and it ends above the amount, with one pixel
  // allowed for rounding.
  assert.ok(name && amount && name.width > 300 && name.y + name.height <= amount.y + 1);
  await row.getByLabel('Bestand').focus();
  await until('the field is in sight', () => page.evaluate(isFocusInSight));
  await page.locator('app-row.drawn').last().scrollIntoViewIfNeeded();
  await until('the last line of the heading is in sight', () =>
    page.getByRole('heading', { name: 'Werkzeug in den Fächern' }).evaluate((heading) => {
      // Probes a point near the lower left corner of the heading. If a row or another heading
      // covers its last line, the browser returns that element instead.
      const { left, bottom } = heading.getBoundingClientRect();
      return document.elementFromPoint(left + 20, bottom - 4) === heading;
    }),
  );

  // Above the keyboard.
  await page.setViewportSize({ width: 390, height: 320 });
  // Each attempt scrolls again, since the layout may still be moving after the height has shrunk
  // to 320.
  await until('no heading covers the field', async () => {
    await page.evaluate(() => document.activeElement?.scrollIntoView({ block: 'center' }));
    return page.evaluate(isFocusInSight);
  });
});

test('shows long entries whole and side by side, also in a browser without "field-sizing"', async () => {
  const { page } = await app.phone();
  await signIn(app, page);
  await openForm(page, FORM.deviceCheck);
  // Turns off the growing of text areas by CSS, so the app has to size them itself, as in a
  // browser that lacks the property.
  await page.addStyleTag({ content: 'textarea { field-sizing: fixed !important }' });
  await page.locator('app-table-form-field').scrollIntoViewIfNeeded();
  const row = page.locator('app-row.drawn').first();
  const [article, amount, price] = ['Artikel', 'Amount', 'Preis'].map((label) => row.getByLabel(label));
  assert.ok(article && amount && price);
  await article.fill('Heizungsumwälzpumpe ersetzt, Anlage entlüftet und Druck geprüft');
  await amount.fill('1250.75');
  // Filling a field also focuses it, so this looks at the amount, and the next wait at the price.
  await until('the amount is in sight', () => page.evaluate(isFocusInSight));
  await price.fill('1234567.85');
  await until('the price is in sight, though its column has grown', () => page.evaluate(isFocusInSight));
  // Checked after all three are filled, because a column that grows for one entry may take room
  // from the others.
  for (const input of [article, amount, price])
    await until('nothing is cut off', () =>
      input.evaluate(
        (each) => each.scrollWidth <= each.clientWidth && each.scrollHeight <= each.clientHeight,
      ),
    );
});

test('stays when a finger that brings the table back to its start goes on', async () => {
  const page = await openTable();
  // Three swipes to the right are more than the table can follow, so the later ones start with it
  // already at its left edge. The Submit button shows that they did not leave the form.
  for (let times = 0; times < 3; times++) await swipe(page, 50, 350);
  await page.getByRole('button', { name: 'Submit' }).waitFor();
});

/** Runs in the browser. */
function isFocusInSight(): boolean {
  // The function is sent to the page as text, so it can use nothing from this module. It probes 2
  // pixels inside both edges at half height: a field from 100 to 180 is tested at 102 and 178. A
  // field partly under the name column, or outside the window, fails.
  const { left, right, top, height } = document.activeElement?.getBoundingClientRect() ?? new DOMRect();
  const isOnTop = (x: number) => document.elementFromPoint(x, top + height / 2) === document.activeElement;
  return isOnTop(left + 2) && isOnTop(right - 2);
}
