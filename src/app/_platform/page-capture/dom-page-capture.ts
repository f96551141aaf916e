import type { PageCapture } from './page-capture';
import { drawingOf } from './page-copy';

/** iPhones leave a larger picture blank. A form with hundreds of rows comes near it. */
const MOST_PIXELS = 4096 * 4096;

/** Serves phones and browsers alike. */
export class DomPageCapture implements PageCapture {
  async capture(element: HTMLElement): Promise<string> {
    const width = Math.max(element.offsetWidth, element.scrollWidth);
    const height = Math.max(element.offsetHeight, element.scrollHeight);
    const scale = Math.min(1, Math.sqrt(MOST_PIXELS / (width * height || 1)));
    const canvas = document.createElement('canvas');
    canvas.width = Math.floor(width * scale);
    canvas.height = Math.floor(height * scale);
    const context = canvas.getContext('2d');
    if (!context) throw new Error('The browser gives no canvas');
    // The colour lies on the page's frame, not on its parts.
    context.fillStyle = getComputedStyle(element).getPropertyValue('--ion-background-color') || '#fff';
    context.fillRect(0, 0, canvas.width, canvas.height);
    const image = new Image();
    // The address of a blob would lock the canvas.
    image.src = `data:image/svg+xml,${encodeURIComponent(await drawingOf(element, width, height))}`;
    await image.decode();
    context.drawImage(image, 0, 0, canvas.width, canvas.height);
    return canvas.toDataURL('image/png');
  }
}
