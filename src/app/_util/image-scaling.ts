import { Mutex } from 'async-mutex';
import { blobToBase64 } from './blob-to-base64';
import { messageOf } from './functions/error-details';
import { scaledSize } from './functions/scaled-size';

const DEFAULT_MAXIMUM = 1280;

/** A bound as the settings hold it; absent means the default, 0 or an empty text means "do not scale". */
export type ImageBound = number | string | null | undefined;

/** What the page asks of the worker. */
export interface ScalingTask {
  base64: string;
  maxWidth: number;
  maxHeight: number;
}

/** `scaled` is absent for an image that fits. */
export type ScalingReply = { scaled: string | undefined } | { error: string };

/** A decoded photo takes 50 MB and more. */
const oneAtATime = new Mutex();

/**
 * Scales a bare base64 image down to the bounds; the result is a PNG. An image that fits comes back as it is.
 * So does one that the phone has no memory to scale: a request would else leave it out, and the photo would be lost.
 * Rejects when the image cannot be decoded, so that no caller sends an empty picture.
 */
export async function resizeBase64EncodedImage(
  base64: string,
  maxWidth: ImageBound,
  maxHeight: ImageBound,
): Promise<string> {
  const task = {
    base64,
    maxWidth: Number(maxWidth ?? DEFAULT_MAXIMUM),
    maxHeight: Number(maxHeight ?? DEFAULT_MAXIMUM),
  };
  if (task.maxWidth === 0 || task.maxHeight === 0) return base64;
  return oneAtATime.runExclusive(async () => {
    // The page can do all that a worker can, and more in some browsers, but stands still meanwhile.
    const scaled = await scaleInWorker(task).catch(() => scaleOnPage(task));
    return scaled ?? base64;
  });
}

/** Each image has a worker of its own, so that nothing of it stays in memory. */
async function scaleInWorker(task: ScalingTask): Promise<string | undefined> {
  const worker = new Worker(new URL('./image-scaling.worker', import.meta.url), { type: 'module' });
  try {
    const reply = await new Promise<ScalingReply>((resolve) => {
      worker.onmessage = ({ data }: MessageEvent<ScalingReply>) => resolve(data);
      worker.onerror = (event) => {
        // Else the page reports it once more, as an error that nobody handled.
        event.preventDefault();
        resolve({ error: messageOf(event) ?? '' });
      };
      worker.postMessage(task);
    });
    if ('error' in reply) throw new Error(reply.error);
    return reply.scaled;
  } finally {
    worker.terminate();
  }
}

async function scaleOnPage({ base64, maxWidth, maxHeight }: ScalingTask): Promise<string | undefined> {
  const image = new Image();
  image.src = `data:image/jpg;base64,${base64}`;
  await image.decode();
  const size = scaledSize(image.naturalWidth, image.naturalHeight, maxWidth, maxHeight);
  if (!size) return undefined;

  const canvas = Object.assign(document.createElement('canvas'), size);
  const context = canvas.getContext('2d');
  if (context) context.imageSmoothingQuality = 'high';
  context?.drawImage(image, 0, 0, size.width, size.height);
  const png = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/png'));
  // A phone short of memory gives no context, and the picture would be blank: a large one is better than that.
  return context && png ? blobToBase64(png) : undefined;
}
