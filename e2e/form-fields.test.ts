/*
 * Fills in forms on the smallest display and checks what the fields accept, show and send. One
 * phone is signed in for all tests, and each of them opens the form it needs. The helper pick
 * handles whatever a field opens, from the tap until it is gone, and measures on the way whether
 * it fits. Expected dates are worked out from today, so the tests have to hold on any day of the
 * month, including the first.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import { format, startOfMonth, subMonths } from 'date-fns';
import type { Locator, Page } from 'playwright-core';
import { FORM } from '../tools/backend/data/forms.ts';
import { APP_FOR_TESTS, type Phone, RunningApp, SMALLEST_DISPLAY } from './lib/app.ts';
import { assertFits } from './lib/layout.ts';
import { openForm, signIn, whenIdle } from './lib/roads.ts';
import { until, untilFilled } from './lib/until.ts';

/**
 * Lives in the page of the app; Node knows just its type.
 */
declare const drawPage: (element: Element) => Promise<string | undefined>;

let app: RunningApp;
let phone: Phone;

before(async () => {
  app = await RunningApp.start({}, APP_FOR_TESTS);
  phone = await app.phone('en-GB', { display: SMALLEST_DISPLAY });
  await signIn(app, phone.page);
});
after(() => app.close());

/** Taps the field, answers in what it opens, and waits until that is gone. */
async function pick(field: string | RegExp, overlay: string, answer: (overlay: Locator) => Promise<void>) {
  const { page } = phone;
  // A string matches anywhere in the label and in any case, so callers give a pattern where a
  // short word needs its bounds: "Ort" would also be found in "Transport".
  await page.locator('app-dyn-form :is(ion-select, button)').filter({ hasText: field }).click();
  const opened = page.locator(overlay);
  await opened.waitFor();
  // It takes the focus once it has come up.
  await page.locator(':is(ion-modal, ion-alert):focus-within').waitFor();
  await assertFits(page, `what "${String(field)}" opens`);
  await answer(opened);
  await opened.waitFor({ state: 'detached' });
}

/**
 * Goes by itself as the answer to pick where the value that is proposed is to be kept.
 */
const confirm = (overlay: Locator) => overlay.getByRole('button', { name: /^(Ok|Done)$/ }).click();

test('shows the first field that lacks an answer, far above the button', async () => {
  const { page } = phone;
  await openForm(phone.page, FORM.dayReport);
  await page.getByRole('button', { name: 'Submit' }).click();
  const missing = page.getByRole('alert').first();
  await missing.waitFor();
  // Asked again and again, because the form may still be scrolling when the message is there.
  await until('the field is in sight', () => missing.evaluate(isInSight));
});

test('takes a decimal comma, whatever the language of the device', async () => {
  const { page } = phone;
  await openForm(phone.page, FORM.deviceCheck);
  // Rows are there only near the screen.
  await page.locator('app-table-form-field').scrollIntoViewIfNeeded();
  const amount = page.getByRole('spinbutton').first();
  await amount.click();
  // In the second case the point separates the thousands and the comma the decimals, so 84.210,5
  // has to become 84210.5 and not 84.2105.
  for (const [typed, taken] of [
    ['7,5', '7.5'],
    ['84.210,5', '84210.5'],
  ] as const) {
    // Selecting everything makes the new text replace the old one. Typing goes key by key, whereas
    // fill would set the value at once without the keys that the field has to deal with.
    await page.keyboard.press('ControlOrMeta+a');
    await page.keyboard.type(typed);
    await untilFilled(amount, taken);
  }
});

test('shows in its picture what was typed', async () => {
  const { page } = phone;
  await openForm(phone.page, FORM.inventory);
  // A field on its own and one in a row of a table, as both have to appear in the picture.
  for (const [label, place] of [
    ['Gezählt von', 'app-text-form-field'],
    ['Bemerkung', 'app-row'],
  ] as const) {
    const field = page.getByLabel(label).first();
    const draw = () =>
      page
        .locator(place)
        .first()
        .evaluate((view) => drawPage(view));
    const pictureWith = async (text: string) => {
      await field.fill(text);
      // Without the focus there is no cursor that could make two pictures differ.
      await field.blur();
      // Draws until two pictures in a row are the same; without that, a frame still changing could
      // pass for a difference in the text.
      let picture = await draw();
      // The label and the frame change slowly.
      for (let next = await draw(); next !== picture; next = await draw()) picture = next;
      return picture;
    };
    // If the picture left out what was typed, both names would give the same one.
    assert.notEqual(await pictureWith('Anna'), await pictureWith('Berta'), label);
  }
});

async function readSignedLog(page: Page): Promise<void> {
  await page.getByText('Driving time: 01:00').waitFor();
  await page.getByText('Signed steering log').click();
  await page.locator('app-pdf-paper canvas').first().waitFor();
  await whenIdle(page);
  // Leads from the signed log back to the form, which the caller goes on using.
  await page.goBack();
  await page.locator('app-pdf-paper').waitFor({ state: 'detached' });
}

test('turns the pages of a form with arrows and wheels', async () => {
  const { page } = phone;
  await openForm(phone.page, FORM.driversLog);
  const period = page.locator('app-label-form-field .period');
  const text = format(subMonths(new Date(), 1), 'MMMM yyyy');
  // The drives are those of yesterday.
  const isFirstDay = new Date().getDate() === 1;
  // On 15 May the drives are of 14 May and are found before the page is turned. On 1 May they are
  // of 30 April, so the log is read after turning to the earlier month.
  if (!isFirstDay) await readSignedLog(page);
  await page.getByRole('button', { name: 'Earlier' }).click();
  await period.getByText(text).waitFor();
  // The count below does not wait, so the new page has to be complete before it is taken.
  await whenIdle(page);
  if (isFirstDay) await readSignedLog(page);
  else assert.equal(await page.getByText('Driving time').count(), 0);
  // Confirms the picker without touching it, and the month must stay the one that the arrow led
  // to.
  await pick(text, 'app-period-picker', confirm);
  await whenIdle(page);
  assert.equal((await period.innerText()).trim(), text);
});

test('a list of options closes with the form when the browser goes back', async () => {
  const { page } = phone;
  await openForm(phone.page, FORM.dayReport);
  const field = page.locator('app-dyn-form ion-select').filter({ hasText: 'Tätigkeit' });
  await field.click();
  // It takes the focus once it has come up.
  await page.locator('ion-alert:focus-within').waitFor();
  // One step back has to take away both the list and the form beneath it.
  await page.goBack();
  await page.locator('ion-alert').waitFor({ state: 'detached' });
  await field.waitFor({ state: 'detached' });
});

// The last one: on the first of a month it is the form of today that it sends, and none is left to fill in.
test('takes each kind of answer on a small phone, and sends it as the back end reads it', async () => {
  const { page } = phone;
  await openForm(phone.page, FORM.dayReport);
  await assertFits(page, 'the form');

  await pick(/\bDay\b/, 'app-date-time-picker', async (picker) => {
    // The name of a day ends with month and number. The blank before the 1 and the end after it
    // leave out days such as "May 11" and "May 15".
    await picker.getByRole('button', { name: /, \w+ 1$/ }).click();
    await confirm(picker);
  });
  await pick('Tätigkeit', 'ion-alert', async (alert) => {
    await alert.getByRole('radio', { name: 'Wartung' }).click();
    await confirm(alert);
  });
  await pick(/\bOrt\b/, 'app-select-modal', async (list) => {
    await list.getByText('Bäckerei Grieder').click();
    await confirm(list);
  });
  await pick('Ende', 'app-date-time-picker', confirm);
  await pick('Nächste Lieferung', 'app-date-time-picker', confirm);
  await page.getByRole('radio', { name: 'sun' }).click();
  await page.getByRole('radio', { name: 'Es geht morgen weiter' }).click();
  await page.getByRole('checkbox', { name: 'Werkzeug' }).click();
  // This answer makes a reason necessary, so the first attempt to submit has to be refused with a
  // message.
  await page.getByRole('radio', { name: 'Stunden stimmen nicht' }).click();
  await page.getByRole('button', { name: 'Submit' }).click();
  await page.getByText('Reason is required').waitFor();
  await page.getByLabel('Justification').fill('One hour is missing');
  await whenIdle(page);
  await page.getByRole('button', { name: 'Submit' }).click();
  const summary = page.locator('app-dyn-form-preview');
  // The summary is no mere list: it shows the answers in their fields, and only its own button
  // sends the form.
  await summary.getByRole('radio', { name: 'Stunden stimmen nicht', checked: true }).waitFor();
  await assertFits(page, 'the summary');
  await summary.getByRole('button', { name: 'Submit' }).click();
  await page.locator('app-dyn-form').waitFor({ state: 'detached' });

  const formdata = await app.receivedForm();
  const firstOfMonth = startOfMonth(new Date());
  // Other properties may be there too, but those named have to agree in value and type. The day is
  // sent twice, as a text and as the time in milliseconds at which it begins.
  assert.partialDeepStrictEqual(formdata, {
    day: format(firstOfMonth, 'dd.MM.yyyy'),
    referenceTs: firstOfMonth.getTime(),
    worktype_selecteddisplayname: 'Wartung',
    branch_selecteddisplayname: 'Bäckerei Grieder',
    weather: 'sun',
    weather_label: '#sunny',
    state: 'open',
    state_label: 'Es geht morgen weiter',
    tools: true,
    tools_label: 'Werkzeug vollständig im Fahrzeug *',
    sysarhours: [{ approveState: false }, { value: true }, { comment: 'One hour is missing' }],
    deliveryOptions: [{ type: 'mail', address: 'office@example.org' }],
    jobs: '[]',
  });
  // The proposed time depends on when the test runs, so just its form is checked: minutes are 00
  // or 30.
  assert.match(String(formdata['end']), /^\d\d:[03]0$/);
  assert.match(String(formdata['delivery']), /^\d\d\.\d\d\.\d{4} \d\d:\d\d$/);
  assert.equal(typeof formdata['delivery_clean'], 'number');
});

/** Runs in the browser. */
function isInSight(element: Element): boolean {
  // The whole element has to lie within the window: at a height of 640, one that reaches from 600
  // to 650 does not count. The function is sent to the browser as text, so it cannot use anything
  // else from this module.
  const { top, bottom } = element.getBoundingClientRect();
  return top > 0 && bottom < innerHeight;
}
