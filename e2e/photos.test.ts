/*
 * Takes photos in a browser that plays the phone and measures the pictures that come out. The
 * tests share one running app and one signed-in phone; each photo test opens the photo
 * documentation itself. What the back end received, or what drawPage returned, goes as base64 text
 * to look, which decodes it in the page and reports its size and two colours.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { Page } from 'playwright-core';
import { APP_FOR_TESTS, type Phone, RunningApp } from './lib/app.ts';
import { takePhoto, whenStored } from './lib/photos.ts';
import { openPath, signIn } from './lib/roads.ts';

/**
 * Declared for the type check alone: the function exists in the page, so it can be called only
 * inside a callback of evaluate.
 */
declare const drawPage: (element: HTMLElement) => Promise<string | undefined>;

let app: RunningApp;
let phone: Phone;
before(async () => {
  app = await RunningApp.start({}, APP_FOR_TESTS);
  phone = await app.phone();
  await signIn(app, phone.page);
});
after(() => app.close());

/** Its size, and the colours at its top and its bottom. */
function look(page: Page, base64: unknown) {
  return page.evaluate(async (text) => {
    const bytes = await (await fetch(`data:image/png;base64,${text}`)).blob();
    const image = await createImageBitmap(bytes);
    const { width, height } = image;
    const context = new OffscreenCanvas(width, height).getContext('2d');
    context?.drawImage(image, 0, 0);
    // Reads one pixel of the middle column and rounds its four parts to 0 or 1, so that slight
    // losses of colour do not matter: 250, 4, 3, 255 becomes [1, 0, 0, 1].
    const colourAt = (y: number) =>
      [...(context?.getImageData(width / 2, y, 1, 1).data ?? [])].map((part) => Math.round(part / 255));
    return { width, height, top: colourAt(10), bottom: colourAt(height - 10) };
  }, String(base64));
}

/** Opens the photo documentation of a customer, with a tag and therefore without a choice of archives. */
async function documentCustomer(): Promise<void> {
  const targetId = encodeURIComponent(JSON.stringify({ kezId: 1019, objRef: 'kez/Branch' }));
  await openPath(phone.page, `/feature/photodocu?targetRef=kez/Branch&targetId=${targetId}&tagId=14`);
}

const INTERRUPTIONS = {
  'the app was killed after it was taken': async () => {
    await phone.kill();
    await phone.switchOn();
  },
  'the browser cannot scale it beside the page': () =>
    phone.page.evaluate(() => {
      Object.assign(window, { Worker: undefined });
    }),
};

for (const [name, interrupt] of Object.entries(INTERRUPTIONS))
  test(`sends a photo scaled and upright, also when ${name}`, { timeout: 120_000 }, async () => {
    // The test runs once for each interruption, and the photo of the round before must not count
    // for this one.
    app.backend.actions.length = 0;
    await documentCustomer();
    await takePhoto(phone.page, '1 Photo');
    await whenStored(phone.page);
    // Comes after the photo is stored, because what was not yet stored could not survive the kill.
    await interrupt();

    const [{ body }] = await app.received('photodoc');
    assert.deepEqual(await look(phone.page, body['image']), {
      width: 960,
      height: 1280,
      top: [1, 0, 0, 1],
      bottom: [0, 0, 1, 1],
    });
  });

test('refuses a file that is no picture', async () => {
  await documentCustomer();
  await takePhoto(phone.page, '1 Photo', Buffer.from('no picture'));
  await phone.page.locator('ion-alert').getByText('Unable to convert image to jpeg').waitFor();
});

test('draws a part of the page, also what does not fit on the screen, and what hides in a shadow root', async () => {
  const drawn = await phone.page.evaluate(() => {
    const element = document.createElement('div');
    element.style.cssText = 'width: 100px; margin: 20px';
    element.innerHTML = '<p style="height: 3000px; margin: 0">Form</p>';
    const part = element.appendChild(document.createElement('div')).attachShadow({ mode: 'open' });
    part.innerHTML = '<style>canvas { display: block; width: 100%; height: 20px }</style><canvas></canvas>';
    const context = part.querySelector('canvas')?.getContext('2d');
    if (context) context.fillStyle = '#00f';
    // Covers the whole canvas, which has 300 by 150 pixels of its own, whatever size the style
    // gives it.
    context?.fillRect(0, 0, 300, 150);
    document.body.append(element);
    return drawPage(element);
  });
  // The margin does not count. The height is 3000 for the paragraph and 20 for the canvas, so the
  // lower sample at 3010 falls into the blue.
  assert.deepEqual(await look(phone.page, drawn), {
    width: 100,
    height: 3020,
    top: [1, 1, 1, 1],
    bottom: [0, 0, 1, 1],
  });
});
