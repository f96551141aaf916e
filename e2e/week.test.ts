/*
 * Fills in the weekly hours of a crew, leaves the form without submitting, kills the phone and
 * submits after the restart. The times, the worked hours and the absence that were seen before
 * must then reach the back end. The one test is a single sequence, and pickTime enters both times
 * of the first row on which the later steps build.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { Page } from 'playwright-core';
import { FORM } from '../tools/backend/data/forms.ts';
import { APP_FOR_TESTS, RunningApp } from './lib/app.ts';
import { openForm, signIn } from './lib/roads.ts';
import { untilFilled } from './lib/until.ts';

let app: RunningApp;

before(async () => {
  app = await RunningApp.start({}, APP_FOR_TESTS);
});
after(() => app.close());

/**
 * The place counts the buttons across the days of the first row: 0 is Monday's start and 1 its
 * end. The value is set on the picker element directly, and Done takes it over.
 */
async function pickTime(page: Page, place: number, time: string): Promise<void> {
  await page.locator('app-week-row').first().locator('.day button').nth(place).click();
  await page.locator('ion-datetime').evaluate((picker, value) => Object.assign(picker, { value }), time);
  await page.getByRole('button', { name: 'Done' }).click();
  await page.locator('ion-datetime').waitFor({ state: 'detached' });
}

test('reports the week of a crew as the screen showed it, also after an interruption', async () => {
  const phone = await app.phone();
  // Not a constant, because switching the phone on again gives it a new page.
  let { page } = phone;
  await signIn(app, page);
  await openForm(page, FORM.week);
  const rows = page.locator('app-week-row');
  await rows.filter({ hasText: 'Hannes Müller' }).waitFor();
  await pickTime(page, 0, '2026-01-05T07:15:00');
  await pickTime(page, 1, '2026-01-05T16:00:00');
  // From 07:15 to 16:00 are 8 hours and 45 minutes, shown as 8.75.
  await untilFilled(rows.first().getByLabel('Std.').first(), '8.75');
  // Height divided by line height gives the number of lines: about 1 when the time fits, about 2
  // when it wraps.
  const lines = await rows
    .first()
    .getByText('16:00')
    .evaluate((text) => text.getBoundingClientRect().height / parseFloat(getComputedStyle(text).lineHeight));
  assert.ok(lines < 1.5, 'breaks a time in two');

  // Monday's entries of the first row are carried over to the other one. Overwrite agrees to
  // replacing what is there.
  await page.getByRole('button', { name: 'Completion aid Mo' }).click();
  await page.getByRole('button', { name: 'Overwrite' }).click();
  await page.locator('ion-alert').waitFor({ state: 'detached' });
  // The absence is chosen after the copying and for the last row only, so the two reported rows
  // must differ in just that value.
  await rows.last().locator('.day').first().locator('ion-select').last().click();
  await page.locator('ion-popover').getByText('Ferien').click();
  await page.locator('ion-popover').waitFor({ state: 'detached' });
  await page.getByRole('button', { name: 'Back' }).click();
  await page.locator('app-dyn-form').waitFor({ state: 'detached' });

  // Nothing has been submitted so far. What the form shows after the restart has to come from what
  // the phone stored.
  await phone.kill();
  await phone.switchOn();
  ({ page } = phone);
  await page.getByRole('tab', { name: 'Start' }).waitFor();
  await openForm(page, FORM.week);
  await page.getByRole('button', { name: 'Submit' }).click();
  const summary = page.locator('app-dyn-form-preview');
  await summary.getByText('Ferien').waitFor();
  await summary.getByRole('button', { name: 'Submit' }).click();

  const { sysarweek: week } = await app.receivedForm();
  // Cuts hours and minutes out of the time stamps: characters 11 to 15 of 2026-01-05T07:15:00 are
  // 07:15.
  const shown = (week as { employee: string; days: { mo: Record<string, unknown> } }[]).map(
    ({ employee, days: { mo } }) => [
      employee,
      ...[mo['work_from'], mo['work_to']].map((time) => String(time).slice(11, 16)),
      ...[mo['work_hours'], mo['worktype'], mo['rest_absencelabel']],
    ],
  );
  assert.deepEqual(shown, [
    ['Anna Keller', '07:15', '16:00', 8.75, 'Arbeit', null],
    ['Hannes Müller', '07:15', '16:00', 8.75, 'Arbeit', 'Ferien'],
  ]);
});
