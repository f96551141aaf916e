import type { PageCapture } from './page-capture';

/** Serves phones and browsers alike. The library also draws the pictures of a page on iOS, which others leave out. */
export class DomPageCapture implements PageCapture {
  async capture(element: HTMLElement): Promise<string> {
    const { domToPng } = await import('modern-screenshot');
    return domToPng(element, {
      width: Math.max(element.offsetWidth, element.scrollWidth),
      height: Math.max(element.offsetHeight, element.scrollHeight),
      // The colour lies on the page's frame, not on its parts.
      backgroundColor: getComputedStyle(element).getPropertyValue('--ion-background-color') || '#fff',
      // It would push the end of the element out of the picture.
      style: { margin: '0' },
    });
  }
}
