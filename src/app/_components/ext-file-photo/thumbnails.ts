import { DestroyRef, inject } from '@angular/core';
import { Semaphore } from 'async-mutex';

/** Enough for a third of a phone's width with three pixels to a point. */
const WIDTH = 480;
const QUALITY = 0.8;
/** While one is decoded the next is read. More would take too much memory. */
const AT_ONCE = 2;

/**
 * Makes small pictures of photos, few at a time, for a page that shows many. A photo itself takes 50 MB of memory and
 * holds the page up for as long as it is drawn, however small.
 */
export class Thumbnails {
  private readonly addresses = new Map<string, string>();
  private readonly places = new Semaphore(AT_ONCE);
  private isReleased = false;

  constructor() {
    inject(DestroyRef).onDestroy(() => this.release());
  }

  /**
   * Gives the address of the small picture, or that of the photo where none can be made.
   * @param name of the file
   * @param unwanted when the photo has been scrolled past: there is no picture then
   */
  async addressOf(
    name: string,
    findPhoto: () => Promise<string>,
    unwanted: AbortSignal,
  ): Promise<string | undefined> {
    const known = this.addresses.get(name);
    if (known) return known;
    return this.places.runExclusive(async () => {
      if (unwanted.aborted || this.isReleased) return undefined;
      const photo = await findPhoto();
      const picture = await scaleDown(photo).catch(() => undefined);
      if (!picture || this.isReleased) return photo;
      const address = URL.createObjectURL(picture);
      this.addresses.set(name, address);
      return address;
    });
  }

  private release(): void {
    this.isReleased = true;
    for (const address of this.addresses.values()) URL.revokeObjectURL(address);
    this.addresses.clear();
  }
}

async function scaleDown(photo: string): Promise<Blob | undefined> {
  const file = await (await fetch(photo)).blob();
  // A better quality holds the page up for 0.1 s on an old phone.
  const bitmap = await createImageBitmap(file, { resizeWidth: WIDTH, resizeQuality: 'low' });
  const canvas = Object.assign(document.createElement('canvas'), {
    width: bitmap.width,
    height: bitmap.height,
  });
  const context = canvas.getContext('2d');
  context?.drawImage(bitmap, 0, 0);
  bitmap.close();
  // Without memory for a context the picture would be blank.
  return context
    ? new Promise((resolve) => canvas.toBlob((blob) => resolve(blob ?? undefined), 'image/jpeg', QUALITY))
    : undefined;
}
