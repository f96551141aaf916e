import type { Page } from 'playwright-core';

/** Of a phone that was held upright: stored lying, and red above blue when it is shown. */
export async function createPhoto(page: Page): Promise<Buffer> {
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

/** Taps this button of the photo documentation and gives the camera's picture. */
export async function takePhoto(page: Page, button: string, picture?: Buffer): Promise<void> {
  const buffer = picture ?? (await createPhoto(page));
  const chooser = page.waitForEvent('filechooser');
  await page.locator('app-photo-docu').getByRole('button', { name: button }).click();
  await (await chooser).setFiles({ name: 'photo.jpg', mimeType: 'image/jpeg', buffer });
}

/** The photo documentation closes once its photos are in the outbox. */
export async function whenStored(page: Page): Promise<void> {
  await page.locator('app-photo-docu').waitFor({ state: 'detached' });
}
