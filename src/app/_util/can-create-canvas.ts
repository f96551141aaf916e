/** Safari draws nothing on larger ones, and other browsers take more memory for them than an old phone has. */
const MAX_PIXELS = 4096 * 4096;

/** A canvas that is too large for the browser exists, but stays empty without a word. */
export function canCreateCanvas(width: number, height: number): boolean {
  if (width < 1 || height < 1 || width * height > MAX_PIXELS) return false;
  const canvas = Object.assign(document.createElement('canvas'), { width, height });
  try {
    const context = canvas.getContext('2d');
    context?.fillRect(canvas.width - 1, canvas.height - 1, 1, 1);
    return !!context?.getImageData(canvas.width - 1, canvas.height - 1, 1, 1).data[3];
  } catch {
    return false;
  } finally {
    // Frees the memory at once.
    canvas.width = canvas.height = 0;
  }
}
