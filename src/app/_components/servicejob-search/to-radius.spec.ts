/*
 * Pins how typed text becomes a radius, zero included.
 */
import { toRadius } from './to-radius';

it.each([
  ['0,25', 0.25],
  [' 0.25 ', 0.25],
  ['14', 14],
  ['-3', -3],
  ['', 0],
  ['near', 0],
])('"%s" are %d kilometres', (text, radius) => expect(toRadius(text)).toBe(radius));
