/*
 * Follows a pin of a plan to everything that hangs on it: notes, forms, photos and the sheet that
 * gathers them. The tests share one page, which before leaves in the menu of a job; the first test
 * starts there, and the later ones open their page by its address. openPlan leads to the sheet of
 * the pin, and choosePin also selects it for the note or form that asked. The gestures at the end
 * send raw touch events, placed around the middle of the photo once it has come to rest.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { Page } from 'playwright-core';
import { PHOTO, storedFile } from '../tools/backend/data/ext-files.ts';
import { FORM } from '../tools/backend/data/forms.ts';
import { JOB as JOB_ID } from '../tools/backend/data/jobs.ts';
import { png } from '../tools/backend/files.ts';
import { APP_FOR_TESTS, RunningApp, SMALLEST_DISPLAY } from './lib/app.ts';
import { assertFits } from './lib/layout.ts';
import { takePhoto, whenStored } from './lib/photos.ts';
import { signIn } from './lib/roads.ts';
import { until } from './lib/until.ts';

/**
 * Lives in the page and is declared here for its type alone; open, further down, is the way to
 * call it from a test.
 */
declare const openPage: (url: string) => Promise<boolean>;

const JOB = 'Heizverteiler montieren';
const PLAN = 'Grundriss Haus A';
const PIN = { id: 1, name: 'Leitung undicht' };
/**
 * In the order in which the viewer shows them. The back end already has the first one; before adds
 * the other three.
 */
const PHOTOS = ['Leckstelle', 'Ventil', 'Manometer', 'Boden'];

let app: RunningApp;
let page: Page;
before(async () => {
  app = await RunningApp.start({}, APP_FOR_TESTS);
  // Gives Ventil, Manometer and Boden the ids 9001 to 9003. They must be in the back end before
  // the phone signs in, so that its first synchronisation brings them.
  PHOTOS.slice(1).forEach((name, index) => {
    const more = { ...PHOTO, pin: { id: PIN.id, label: PIN.name }, comment: `Remark ${name}` };
    const file = {
      id: 9001 + index,
      name,
      extension: 'png',
      owner: JOB_ID.heating,
      content: png(name),
      more,
    };
    app.backend.company.extFiles.push(storedFile(file));
  });
  ({ page } = await app.phone('en-GB', { display: SMALLEST_DISPLAY }));
  await signIn(app, page);
  await page.locator('app-homescreen').getByText('Aufträge', { exact: true }).click();
  await page.locator('app-servicejob-select-component .row').filter({ hasText: JOB }).first().click();
  await page.locator('app-object-menu').getByText('Notiz').waitFor();
});
after(() => app.close());

async function openPlan(): Promise<void> {
  const plans = page.locator('app-plan-marker-doc');
  await plans.locator('.row').filter({ hasText: PLAN }).click();
  await page.locator('app-plan-marker').getByRole('button', { name: PIN.name }).click();
}

/**
 * Other modals can be open as well, so the sheet is recognised by a text that it contains.
 */
const sheet = () => page.locator('ion-modal').filter({ has: page.getByText('Created', { exact: true }) });

async function choosePin(): Promise<void> {
  await openPlan();
  await assertFits(page, 'the choice of a pin');
  await sheet().getByRole('button', { name: 'Select' }).click();
  // Selecting closes the plan and the list of plans together, and the caller goes on in the page
  // below them.
  await page.locator('app-plan-marker-doc').waitFor({ state: 'detached' });
}

test('a note is written about a point that the user picks on a plan', async () => {
  await page.locator('app-object-menu').getByText('Notiz').click();
  const note = page.locator('app-note');
  // Its name says that nothing is chosen. That it can be clicked a second time shows that closing
  // the plans without a choice changes nothing.
  const unmarked = note.getByRole('button', { name: 'Note is not planmarked' });
  await unmarked.click();
  await page.locator('app-plan-marker-doc').getByRole('button', { name: 'Close' }).click();
  await page.locator('app-plan-marker-doc').waitFor({ state: 'detached' });

  await unmarked.click();
  await assertFits(page, 'the plans to choose from');
  await choosePin();
  await note.getByText(PIN.name).waitFor();
  await assertFits(page, 'a note about a pin');
  await note.getByLabel('Text').fill('Seal it');
  await note.getByRole('button', { name: 'Save' }).click();
  await note.waitFor({ state: 'detached' });
  const [{ body: sent }] = await app.received('note');
  assert.deepEqual({ text: sent['text'], pinId: sent['pinId'] }, { text: 'Seal it', pinId: PIN.id });
});

test('the sheet of a pin leads to its photos and to what can be reported there', async () => {
  await open('/feature/planmarkerdoc');
  await openPlan();
  await assertFits(page, 'the sheet of a pin');
  await sheet().getByText('Photos (4)').waitFor();
  // The first click on a photo downloads it. The last two stay undownloaded, which the viewer
  // needs further down.
  for (const name of PHOTOS.slice(0, 2)) {
    const photo = sheet().locator('ion-item').filter({ hasText: name });
    await photo.click();
    await photo.locator('img').waitFor();
  }

  // Now that the photo is on the device, a click opens the viewer.
  await sheet().getByText('Leckstelle').click();
  const viewer = page.locator('app-photo-view-modal-component');
  // Looked up at each use, so after a swipe it means the new photo.
  const shown = viewer.locator('.swiper-slide-active');
  await viewer.getByText('Comment: Tropft').waitFor();
  await shown.locator('img').waitFor();
  await assertFits(page, 'a photo');
  await swipe();
  await viewer.getByText('Comment: Remark Ventil').waitFor();
  await shown.locator('img').waitFor();
  // Of the four photos only the one in view and those beside it are built: here Leckstelle, Ventil
  // and Manometer, but not Boden.
  await until(
    'there are the photo and its neighbours',
    () => viewer.locator('app-ext-file-photo').count(),
    (count) => count === 3,
  );

  await spread(100);
  await until(
    'the photo is larger',
    () => shown.locator('img').evaluate((image) => image.getBoundingClientRect().width),
    (width) => width > 400,
  );
  // The same comment as before: two fingers must enlarge the photo and not turn to the next one.
  await viewer.getByText('Comment: Remark Ventil').waitFor();
  // Back to its usual size, so that the swipe that follows turns the page.
  await spread(-100);
  await swipe();
  await viewer.getByText('Comment: Remark Manometer').waitFor();
  // Manometer was not opened in the sheet, so the viewer offers to fetch it.
  await shown.getByRole('button', { name: 'Download the photo' }).click();
  await shown.locator('img').waitFor();
  await viewer.getByRole('button', { name: 'Delete' }).click();
  // Delete takes away the copy on the device and not the photo itself: it can be downloaded again.
  await shown.getByRole('button', { name: 'Download the photo' }).waitFor();
  await viewer.getByRole('button', { name: 'Close' }).click();
  await viewer.waitFor({ state: 'detached' });

  await sheet().getByRole('button', { name: 'Report a deficiency' }).click();
  const form = page.locator('app-generic-dyn-form');
  await form.getByText('Planmarked to').waitFor();
  await assertFits(page, 'a form about a pin');
  await form.getByRole('button', { name: 'Back' }).click();
  await form.waitFor({ state: 'detached' });
  // The plan lies on the list of plans, so it has to go first.
  for (const left of ['app-plan-marker', 'app-plan-marker-doc']) {
    await page.locator(`${left} ion-back-button`).click();
    await page.locator(left).waitFor({ state: 'detached' });
  }
});

test('a form is filled in for a point that the user picks on a plan', async () => {
  await open(`/feature/dyn-form?dynFormId=${FORM.ticket}&targetRef=kez/ServiceJob`);
  const form = page.locator('app-generic-dyn-form');
  await form.getByRole('button', { name: 'Form is not planmarked.' }).click();
  await choosePin();
  await form.getByText(PIN.name).waitFor();
});

test('a photo of a pin is filed under a tag of the job', async () => {
  await open('/feature/planmarkerdoc');
  await openPlan();
  await sheet().getByRole('button', { name: 'Take a photo' }).click();
  await assertFits(page, 'the tags');
  await page.locator('app-tag-select').getByText('Allgemein').click();
  await page.locator('app-photo-docu').getByText(PIN.name).waitFor();
  await assertFits(page, 'the photo documentation');
  await takePhoto(page, '1 Photo');
  await whenStored(page);
  const [{ body }] = await app.received('photodoc');
  // The tag comes from the choice in the list and the pin from the sheet; the one photo must carry
  // both.
  assert.deepEqual({ pinId: body['pinId'], tagId: body['tagId'] }, { pinId: PIN.id, tagId: 14 });
});

/**
 * The tests above may use this constant, because they run only after the whole module has been
 * evaluated. The address is handed over as an argument, since the callback runs in the page and
 * sees no variables from here.
 */
const open = (url: string) => page.evaluate((address) => openPage(address), url);

/** Two fingers on the photo, one a little after the other, part by so many pixels, or come together. */
async function spread(pixels: number): Promise<void> {
  const near = 20;
  // Each finger takes half of the way. For 100 they go from 20 to 70 pixels off the middle, so
  // their distance grows from 40 to 140; for -100 they go back from 70 to 20.
  const [from, to] = pixels > 0 ? [near, near + pixels / 2] : [near - pixels / 2, near];
  // For 100 this gives [-20], [-20, 20], [-45, 45] and [-70, 70]: the first entry has one finger,
  // the others two.
  await touch([[-from], ...[from, (from + to) / 2, to].map((away) => [-away, away])]);
}

async function swipe(): Promise<void> {
  // One finger goes 200 pixels to the left, which brings the next photo.
  await touch([100, 60, 20, -20, -60, -100].map((x) => [x]));
}

/** @param moves where the fingers are, one after the other, counted from the middle of the photo */
async function touch(moves: readonly (readonly number[])[]): Promise<void> {
  const { x, y } = await photoAtRest();
  const devTools = await page.context().newCDPSession(page);
  // How many fingers are on the glass. An entry with more of them is a touchStart, any other a
  // touchMove, so the four entries of spread become two starts and two moves.
  let down = 0;
  for (const fingers of moves) {
    await devTools.send('Input.dispatchTouchEvent', {
      type: fingers.length > down ? 'touchStart' : 'touchMove',
      touchPoints: fingers.map((away, id) => ({ id, x: x + away, y })),
    });
    down = fingers.length;
  }
  // An empty list lifts all fingers at once. Without it the next gesture would begin with fingers
  // still down.
  await devTools.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  await devTools.detach();
}

/** Its middle, once the last swipe has ended. */
async function photoAtRest() {
  // While a slide moves, its left edge differs from that of the viewer. If either has no box yet,
  // the condition fails as well and the places are read again.
  const [area] = await until(
    'the photo is at rest',
    () => Promise.all(['.swiper', '.swiper-slide-active'].map((part) => page.locator(part).boundingBox())),
    ([viewer, photo]) => viewer && viewer.x === photo?.x,
  );
  assert.ok(area);
  return { x: area.x + area.width / 2, y: area.y + area.height / 2 };
}
