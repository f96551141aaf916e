import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { Page } from 'playwright-core';
import { APP_FOR_TESTS, type Phone, RunningApp } from './lib/app.ts';
import { signIn } from './lib/roads.ts';

declare const photos: {
  send(): Promise<void>;
  draw(element: HTMLElement): Promise<string | undefined>;
};

let app: RunningApp;
let phone: Phone;
before(async () => {
  app = await RunningApp.start({}, APP_FOR_TESTS);
  phone = await app.phone();
  await signIn(app, phone.page);
});
after(() => app.close());

/** Of a phone that was held upright: stored lying, and red above blue when it is shown. */
async function createPhoto(page: Page): Promise<Buffer> {
  const lying = await page.evaluate(async () => {
    const canvas = new OffscreenCanvas(2400, 1800);
    const context = canvas.getContext('2d');
    if (!context) throw new Error('The browser gives no canvas');
    context.fillStyle = '#f00';
    context.fillRect(0, 0, 1200, 1800);
    context.fillStyle = '#00f';
    context.fillRect(1200, 0, 1200, 1800);
    const blob = await canvas.convertToBlob({ type: 'image/jpeg' });
    return [...new Uint8Array(await blob.arrayBuffer())];
  });
  const tiff = [0x4d, 0x4d, 0, 42, 0, 0, 0, 8, 0, 1, 0x01, 0x12, 0, 3, 0, 0, 0, 1, 0, 6, 0, 0, 0, 0, 0, 0];
  const exif = [0xff, 0xe1, 0, 8 + tiff.length, ...Buffer.from('Exif\0\0'), ...tiff];
  return Buffer.from([...lying.slice(0, 2), ...exif, ...lying.slice(2)]);
}

/** Its size, and the colours at its top and its bottom. */
function look(page: Page, base64: unknown) {
  return page.evaluate(async (text) => {
    const bytes = await (await fetch(`data:image/png;base64,${text}`)).blob();
    const image = await createImageBitmap(bytes);
    const { width, height } = image;
    const context = new OffscreenCanvas(width, height).getContext('2d');
    context?.drawImage(image, 0, 0);
    const colourAt = (y: number) =>
      [...(context?.getImageData(width / 2, y, 1, 1).data ?? [])].map((part) => Math.round(part / 255));
    return { width, height, top: colourAt(10), bottom: colourAt(height - 10) };
  }, String(base64));
}

/** Gives the message of the failure, if there is one. */
async function takePhoto(page: Page, buffer: Buffer): Promise<string | undefined> {
  const chooser = page.waitForEvent('filechooser');
  const sent = page.evaluate(() =>
    photos.send().then(
      () => undefined,
      (error: Error) => error.message,
    ),
  );
  await page.getByRole('button', { name: 'Camera', exact: true }).click();
  await (await chooser).setFiles({ name: 'photo.jpg', mimeType: 'image/jpeg', buffer });
  return sent;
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
    app.backend.actions.length = 0;
    assert.equal(await takePhoto(phone.page, await createPhoto(phone.page)), undefined);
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
  assert.equal(await takePhoto(phone.page, Buffer.from('no picture')), 'Unable to convert image to jpeg');
});

test('draws a part of the page as a picture, also what does not fit on the screen', async () => {
  const drawn = await phone.page.evaluate(() => {
    const element = document.createElement('div');
    element.style.cssText = 'width: 100px; margin: 20px; border-bottom: 20px solid #00f';
    element.innerHTML = '<p style="height: 3000px; margin: 0">Form</p>';
    document.body.append(element);
    return photos.draw(element);
  });
  assert.deepEqual(await look(phone.page, drawn), {
    width: 100,
    height: 3020,
    top: [1, 1, 1, 1],
    bottom: [0, 0, 1, 1],
  });
});
