const DEFAULT_MAXIMUM = 1280;

/** A bound as the settings hold it; absent means the default, 0 or an empty text means "do not scale". */
export type ImageBound = number | string | null | undefined;

/** The size that fits into the bounds with the same proportions, or undefined when the image fits already. */
export function scaledSize(
  width: number,
  height: number,
  maxWidth: number,
  maxHeight: number,
): { width: number; height: number } | undefined {
  if (width <= maxWidth && height <= maxHeight) return undefined;
  const factor = Math.min(maxWidth / width, maxHeight / height);
  return {
    width: Math.max(1, Math.floor(width * factor)),
    height: Math.max(1, Math.floor(height * factor)),
  };
}

/**
 * Scales a bare base64 image down to the bounds; the result is a PNG. An image that fits comes back as it is.
 * Rejects when the image cannot be decoded or encoded, so that no caller sends an empty picture.
 */
export async function resizeBase64EncodedImage(
  base64: string,
  maxWidth: ImageBound,
  maxHeight: ImageBound,
): Promise<string> {
  const boundWidth = Number(maxWidth ?? DEFAULT_MAXIMUM);
  const boundHeight = Number(maxHeight ?? DEFAULT_MAXIMUM);
  if (boundWidth === 0 || boundHeight === 0) return base64;

  const image = new Image();
  image.src = `data:image/jpg;base64,${base64}`;
  await image.decode();
  const size = scaledSize(image.naturalWidth, image.naturalHeight, boundWidth, boundHeight);
  if (!size) return base64;

  const canvas = document.createElement('canvas');
  canvas.width = size.width;
  canvas.height = size.height;
  const context = canvas.getContext('2d');
  context?.drawImage(image, 0, 0, size.width, size.height);
  const [, png] = canvas.toDataURL('image/png').split(',');
  // A phone short of memory gives no context, and the picture would be blank.
  if (!context || !png) throw new Error(`The image could not be scaled to ${size.width} x ${size.height}`);
  return png;
}
