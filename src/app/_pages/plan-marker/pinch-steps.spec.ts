/*
 * Follows a pinch from 100 pixels with 30 per step: 114 is still level 0, 115 rounds up to 1 and
 * 145 to 2.
 */
import { PinchSteps } from './pinch-steps';

it.each([
  ['in after half the distance, then after each whole one', [114, 115, 130, 144, 145], [0, 1, 0, 0, 1]],
  ['out a little later', [85, 84, 50], [0, -1, -1]],
  ['once, however far the fingers jump', [200, 200], [1, 0]],
  ['back again', [130, 100], [1, -1]],
])('zooms %s', (_, distances, steps) => {
  const pinch = new PinchSteps(100, 30);
  // At 85 the step is -0, which toEqual tells from 0. Adding 0 makes it a plain 0.
  expect(distances.map((distance) => pinch.moveTo(distance) + 0)).toEqual(steps);
});
