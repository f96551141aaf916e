/*
 * Pins the edge cases of `equals`: a member holding undefined counts as missing on either side,
 * one holding null does not, and NaN equals itself.
 */
import { equals } from './equals';

it.each([
  [{ a: 1, b: undefined }, { a: 1 }, true],
  [{ a: 1 }, { a: 1, b: undefined }, true],
  [{ a: 1 }, { a: 1, b: null }, false],
  [{ a: [{ b: 'x' }] }, { a: [{ b: 'x' }] }, true],
  [{ a: [{ b: 'x' }] }, { a: [{ b: 'y' }] }, false],
  [[1, 2], [1, 2, 3], false],
  [[], {}, false],
  [null, undefined, false],
  [null, {}, false],
  [NaN, NaN, true],
  [1, '1', false],
])('equals(%j, %j) is %s', (a, b, expected) => {
  expect(equals(a, b)).toBe(expected);
});
