/*
 * Follows a driver through a tour on the smallest display: takeover, reordering, deliveries that
 * are accepted or refused, and a phone that dies in between. All but the last test share one phone
 * and one tour, and each leaves the stop it handled behind it, so they must run in this order.
 * Each notes how many actions the back end has had, acts on the screen and then checks which new
 * ones arrived and in which sequence. The last test takes a second phone and another tour.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import { FORM } from '../tools/backend/data/forms.ts';
import { type Phone, RunningApp, SMALLEST_DISPLAY } from './lib/app.ts';
import { assertFits } from './lib/layout.ts';
import { signIn, whenIdle } from './lib/roads.ts';
import { arriveAtFirstStop, fillInFinish, fillInTakeover, openStops, takeOver } from './lib/tours.ts';
import { until, untilFilled } from './lib/until.ts';

const TOUR = 301;

let app: RunningApp;
let phone: Phone;

before(async () => {
  app = await RunningApp.start();
  phone = await app.phone('en-GB', { display: SMALLEST_DISPLAY });
  await signIn(app, phone.page);
});
after(() => app.close());

/** From now on the back end has received so many more actions than before. */
async function received(since: number, amount: number) {
  // Resolves to the actions after the mark, at least as many as asked for. More may be among them,
  // so a caller that needs an exact number compares the whole list.
  return until(
    `the back end has received ${amount} more actions`,
    () => app.actions.slice(since),
    ({ length }) => length >= amount,
  );
}

test('has taken over a tour once its form is submitted, though the phone dies at that moment', async () => {
  await fillInTakeover(phone.page, 'Basel');
  // Not awaited yet: the listener has to be in the page before the tap, or the event could pass
  // unseen. It listens in the capture phase, so it also hears an event that does not bubble.
  const closing = phone.page.evaluate(
    () =>
      new Promise<void>((resolve) => document.addEventListener('ionModalWillDismiss', () => resolve(), true)),
  );
  await phone.page.getByRole('button', { name: 'Submit' }).click();
  await closing;
  await phone.kill();
  await phone.switchOn();
  // Taken only now, because the page from before the kill is gone.
  const { page } = phone;
  await page.getByRole('tab', { name: 'Stopps' }).click();
  await openStops(page).getByText('Gasthaus Zum Wilden Mann').waitFor();
  // Counts from 0, so the form of the takeover must be the very first action, sent although the
  // phone died as the form was closing.
  const [form] = await received(0, 1);
  assert.deepEqual([form?.body['dynformid'], form?.body['objId']], [FORM.takeOverTour, TOUR]);
});

test('visits the stops in the order that the driver chooses', async () => {
  const { page } = phone;
  const since = app.actions.length;
  await page.getByRole('button', { name: 'Functions' }).click();
  await page.getByRole('button', { name: 'Reorder' }).click();
  await page.locator('ion-action-sheet').waitFor({ state: 'detached' });
  // The last button in a row is its handle, and one ArrowDown puts the first stop second. Hotel
  // Rheinblick then leads and Gasthaus Zum Wilden Mann follows, which the next test relies on.
  await openStops(page).first().getByRole('button').last().press('ArrowDown');
  await page.getByRole('button', { name: 'Save' }).click();
  await page.locator('ion-alert').getByRole('button', { name: 'Save' }).click();
  await openStops(page).first().getByText('Hotel Rheinblick').waitFor();
  const [reordered] = await received(since, 1);
  assert.equal(reordered?.endpoint, 'reorderstops');
});

test('arrives, finishes the delivery with two forms and goes on to the next stop', async () => {
  const { page } = phone;
  const since = app.actions.length;
  await assertFits(page, 'the list of stops');
  await arriveAtFirstStop(page);
  await assertFits(page, 'a stop');
  await page.getByText('Lieferschein').click();
  await page.getByLabel('Bemerkung').fill('Complete');
  await page.getByRole('button', { name: 'Save' }).click();
  await page.locator('app-dyn-form').waitFor({ state: 'detached' });
  // The helper fills in the form but leaves its last button to the caller, so the layout can be
  // measured before the tap.
  const last = await fillInFinish(page, { Empfänger: 'Meier' });
  await assertFits(page, 'the end of a delivery');
  await last.click();

  const next = openStops(page).first();
  await next.getByText('Gasthaus Zum Wilden Mann').waitFor();
  // A negative top would mean that the next stop is scrolled out above the window.
  const isInView = () => next.evaluate((row) => row.getBoundingClientRect().top >= 0);
  assert.ok(await isInView());
  await page.locator('ion-segment-button', { hasText: 'Finished' }).click();
  await page.locator('app-stop-menu').getByText('Hotel Rheinblick').last().waitFor();
  await page.locator('ion-segment-button', { hasText: 'Open' }).click();

  // The sequence matters: the arrival comes first, then both forms, then the end of the job and
  // the leaving of the stop.
  const [arrival, note, finish, end, leave] = await received(since, 5);
  assert.deepEqual(
    [arrival, end, leave].map((action) => action?.endpoint),
    ['stoparrival', 'tourjobend', 'stopleave'],
  );
  assert.deepEqual(
    [note, finish].map((action) => action?.body['dynformid']),
    [FORM.deliveryNote, FORM.deliveryFinish],
  );
  // The flag is absent for an accepted delivery and true for a refused one, as the next test
  // shows.
  assert.equal(end?.body['notdelivered'], undefined);
});

test('reports a delivery that was refused, without the note that nobody touched', async () => {
  const { page } = phone;
  const since = app.actions.length;
  await arriveAtFirstStop(page);
  const values = { Empfänger: 'Bieri', 'Nicht angenommen, weil': 'Closed' };
  await (await fillInFinish(page, values)).click();
  await openStops(page).first().getByText('Bäckerei Grieder').waitFor();
  // Four actions instead of five. Had the untouched delivery note been sent, it would take the
  // second place and the form id below would not match.
  const [arrival, finish, end, leave] = await received(since, 4);
  assert.deepEqual(
    [arrival, end, leave].map((action) => action?.endpoint),
    ['stoparrival', 'tourjobend', 'stopleave'],
  );
  assert.deepEqual([finish?.body['dynformid'], end?.body['notdelivered']], [FORM.deliveryFinish, true]);
});

/** Milliseconds after the form has closed. */
for (const delay of [0, 100, 300])
  test(`keeps the entries or sends everything when the phone dies after ${delay} ms`, async () => {
    const since = app.actions.length;
    await arriveAtFirstStop(phone.page);
    // Remembers the stop by its title, to recognise it in the list after the restart.
    const stop =
      (await phone.page.locator('app-stop-detail').getByRole('heading').first().textContent()) ?? '';
    const last = await fillInFinish(phone.page, { Empfänger: 'Meier' });
    // The arrival must have reached the back end before the phone dies. Otherwise the count of
    // since + 1 further down could not hold.
    await received(since, 1);
    await last.click();
    await phone.page.locator('app-dyn-form-modal').waitFor({ state: 'detached' });
    await phone.page.waitForTimeout(delay);
    await phone.kill();

    await phone.switchOn();
    const { page } = phone;
    await page.getByRole('tab', { name: 'Stopps' }).click();
    const first = openStops(page).first();
    await first.waitFor();
    // Either outcome is right, depending on how far the app got. If the stop is still first,
    // nothing but the arrival was sent, and the form must open with the name already filled in. If
    // it is gone, the actions must arrive without any help.
    if ((await first.textContent())?.includes(stop)) {
      await first.click();
      await page.getByRole('button', { name: 'Complete delivery' }).click();
      const modal = page.locator('app-dyn-form-modal');
      await modal.waitFor();
      await whenIdle(page);
      await untilFilled(modal.getByLabel('Empfänger'), 'Meier');
      assert.equal(app.actions.length, since + 1);
      await modal.getByRole('button', { name: 'Submit' }).click();
    }
    // Both ways end in the same five actions. The whole list is compared, so a form sent twice by
    // then would show.
    const endpoints = (await received(since, 5)).map(({ endpoint }) => endpoint);
    // The delivery note tells of load carriers, also of none.
    assert.deepEqual(endpoints, ['stoparrival', 'dynform', 'dynform', 'tourjobend', 'stopleave']);
    await openStops(page).getByText(stop).waitFor({ state: 'detached' });
  });

test('proves a quick delivery with a photo', async () => {
  const { page } = await app.phone();
  await signIn(app, page);
  await takeOver(page, 'Lörrach');
  const since = app.actions.length;
  await openStops(page).first().click();
  // A picture of the current screen serves as the photo, so no image has to be stored for the
  // test.
  const buffer = await page.screenshot();
  // Waiting begins before the tap, since the chooser may open before the click has returned.
  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'Deliveryproof' }).click();
  await (await chooser).setFiles({ name: 'photo.png', mimeType: 'image/png', buffer });
  await page.locator('app-stop-detail').waitFor({ state: 'detached' });
  // The form of the takeover may arrive before or after.
  const sent = () =>
    app.actions.slice(since).flatMap(({ endpoint }) => (endpoint === 'dynform' ? [] : endpoint));
  await until('both reports have come', sent, ({ length }) => length >= 2);
  // Sorted because the two reports may come in either order.
  assert.deepEqual(sent().sort(), ['photodoc', 'tourjobend']);
});
