/** In layout pixels, at the scale 1. */
const FITTED_WIDTH = 358;
const ZOOM_STEP = 1.2;
/** What repeated steps lose by rounding must not leave one more step to the end. */
const ALMOST = 1e-9;
const MAX_SIDE = 5000;
const MAX_STEPS = 49;

export interface Size {
  readonly width: number;
  readonly height: number;
}

/** Of a page at a scale, which divides: at 2 it is half as wide as at 1. */
export function fittedSize(page: Size, scale: number): Size {
  const width = FITTED_WIDTH / scale;
  return { width: Math.floor(width), height: Math.floor((width * page.height) / page.width) };
}

export function zoomedOut(scale: number, maxScale: number): number {
  const next = scale * ZOOM_STEP;
  return next > maxScale * (1 - ALMOST) ? maxScale : next;
}

export function zoomedIn(scale: number, minScale: number): number {
  const next = scale / ZOOM_STEP;
  return next < minScale * (1 + ALMOST) ? minScale : next;
}

/**
 * One step below the largest canvas that the device can draw, which leaves it some memory for what lies over the page.
 * @param fitted the size of the page at the scale 1
 */
export function findMinScale(
  fitted: Size,
  canCreateCanvas: (width: number, height: number) => boolean,
): number {
  const scales = [1];
  for (let scale = 1; scales.length <= MAX_STEPS;) {
    scale /= ZOOM_STEP;
    if (Math.max(fitted.width, fitted.height) / scale > MAX_SIDE) break;
    scales.push(scale);
  }
  // With a single larger size the page stays as it is.
  if (scales.length <= 2) return 1;
  const largest = scales.findLastIndex(
    (scale, index) =>
      index > 0 && canCreateCanvas(Math.ceil(fitted.width / scale), Math.ceil(fitted.height / scale)),
  );
  return scales[largest - 1] ?? 1;
}
