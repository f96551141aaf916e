/*
 * Replaces a page's camera with a drawn barcode. The code is made as SVG in Node, handed to the
 * page as text, painted on a canvas there, and the canvas is streamed whenever the page asks for a
 * camera.
 */
import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import type { Page } from 'playwright-core';
import { prepareZXingModule, writeBarcode, type WriterOptions } from 'zxing-wasm/writer';

const writer = createRequire(import.meta.url).resolve('zxing-wasm/writer/zxing_writer.wasm');
// The bytes are given directly, so the library need not load the file itself. The copy makes
// `buffer` hold exactly the file's content.
prepareZXingModule({ overrides: { wasmBinary: new Uint8Array(readFileSync(writer)).buffer } });

/** From now on the page's camera looks at this code. */
export async function holdBeforeCamera(
  page: Page,
  text: string,
  format: WriterOptions['format'],
): Promise<void> {
  const { svg, error } = await writeBarcode(text, { format, scale: 5, addQuietZones: true });
  if (error) throw new Error(error);
  await page.evaluate(async (source) => {
    const picture = new Image();
    picture.src = `data:image/svg+xml,${encodeURIComponent(source)}`;
    await picture.decode();
    const canvas = Object.assign(document.createElement('canvas'), { width: 640, height: 480 });
    const context = canvas.getContext('2d');
    const draw = () => {
      if (!context) return;
      context.fillStyle = 'white';
      context.fillRect(0, 0, canvas.width, canvas.height);
      context.drawImage(picture, 20, 20);
    };
    draw();
    // A canvas that does not change gives no pictures.
    setInterval(draw, 50);
    // Ignores what kind of camera is asked for. It lasts until the page reloads, and a stream
    // opened earlier is unaffected.
    navigator.mediaDevices.getUserMedia = async () => canvas.captureStream();
  }, svg);
}
