/*
 * Checks the arithmetic of the zoom: how far a page may grow, that repeated steps end exactly at
 * their limits, and how sizes are rounded.
 */
import { findMinScale, fittedSize, zoomedIn, zoomedOut } from './scale';

const PORTRAIT = { width: 358, height: 506 };
const SQUARE = { width: 358, height: 358 };

// The number counts steps of 1.2. For the square, 358 × 1.2^14 is about 4596 and still below 5000,
// the next step is not; one step back gives 13.
it.each<[string, { width: number; height: number }, (width: number, height: number) => boolean, number]>([
  ['one step below the largest size that is tried', SQUARE, () => true, 13],
  ['one step below the largest canvas', PORTRAIT, (width) => width < 1000, 4],
  ['no larger size when the device refuses all', PORTRAIT, () => false, 0],
  ['no larger size of a very long page', { width: 358, height: 3500 }, () => true, 0],
])('allows %s', (_, fitted, canCreateCanvas, steps) => {
  expect(findMinScale(fitted, canCreateCanvas)).toBeCloseTo(1.2 ** -steps, 9);
});

it('is exactly at each end after the last step, whatever was lost by rounding', () => {
  let scale = 1;
  for (let step = 0; step < 13; step++) scale = zoomedIn(scale, 0);
  for (let step = 0; step < 13; step++) scale = zoomedOut(scale, 1);
  expect(scale).toBe(1);
  for (let step = 0; step < 7; step++) scale = zoomedOut(scale, 3);
  expect(scale).toBe(3);
});

it('draws whole pixels', () => {
  // The height comes from the unrounded width: 618.624 × 842 / 595 gives 875, while 618 would give
  // 874.
  expect(fittedSize({ width: 595, height: 842 }, 1.2 ** -3)).toEqual({ width: 618, height: 875 });
});
