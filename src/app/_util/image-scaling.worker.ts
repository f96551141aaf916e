/*
 * Scales one image per message away from the page's thread and sends back one reply: a PNG as
 * base64, undefined for an image that fits, or an error text. The page reacts to an error by
 * scaling the image itself.
 */
import { blobToBase64 } from './blob-to-base64';
import { base64ToBytes } from './functions/base64-to-bytes';
import { messageOf } from './functions/error-details';
import { scaledSize } from './functions/scaled-size';
import type { ScalingReply, ScalingTask } from './image-scaling';

/** Two pixels side by side that are to be shown one above the other. */
const TURNED_IMAGE =
  '/9j/4QAiRXhpZgAATU0AKgAAAAgAAQESAAMAAAABAAYAAAAAAAD/2wBDAP//////////////////////////////////////////' +
  '////////////////////////////////////////////2wBDAf//////////////////////////////////////////////////' +
  '////////////////////////////////////wAARCAABAAIDASIAAhEBAxEB/8QAFAABAAAAAAAAAAAAAAAAAAAAAP/EABQQAQAA' +
  'AAAAAAAAAAAAAAAAAAD/xAAUAQEAAAAAAAAAAAAAAAAAAAAA/8QAFBEBAAAAAAAAAAAAAAAAAAAAAP/aAAwDAQACEQMRAD8AAA//' +
  '2Q==';

const decode = (base64: string) => createImageBitmap(new Blob([base64ToBytes(base64)]));

async function scale({ base64, maxWidth, maxHeight }: ScalingTask): Promise<string | undefined> {
  // Stored, the sample is one pixel high; only a decoder that heeds the orientation makes it two.
  // Otherwise photos would come out turned.
  const probe = await decode(TURNED_IMAGE);
  // Some WebKit versions do so in workers only.
  if (probe.height !== 2) throw new Error('This browser ignores how the phone was held');

  const image = await decode(base64);
  const size = scaledSize(image.width, image.height, maxWidth, maxHeight);
  if (!size) return undefined;
  const canvas = new OffscreenCanvas(size.width, size.height);
  const context = canvas.getContext('2d');
  if (!context) throw new Error('There is no memory to scale the image');
  context.imageSmoothingQuality = 'high';
  context.drawImage(image, 0, 0, size.width, size.height);
  // Frees the decoded pixels before the encoding needs memory.
  image.close();
  return blobToBase64(await canvas.convertToBlob({ type: 'image/png' }));
}

self.onmessage = ({ data }: MessageEvent<ScalingTask>) => {
  const answer = (reply: ScalingReply) => self.postMessage(reply);
  // A rejection has to become a reply: it would not reach the page's `onerror`, and the page would
  // wait forever, holding the lock for later images.
  scale(data).then(
    (scaled) => answer({ scaled }),
    (error: unknown) => answer({ error: messageOf(error) ?? String(error) }),
  );
};
