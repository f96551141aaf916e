/*
 * Turns rows of text into small images and checks the box found around the marked pixels.
 */
import { drawnArea } from './drawn-area';

function image(...rows: string[]): ImageData {
  // A `#` gets alpha 1, the faintest value that still counts as drawn.
  const alphas = rows.flatMap((row) => [...row].map((pixel) => (pixel === '#' ? 1 : 0)));
  const data = new Uint8ClampedArray(alphas.flatMap((alpha) => [0, 0, 0, alpha]));
  return { data, width: rows[0]?.length ?? 0, height: rows.length, colorSpace: 'srgb' };
}

it('finds the box around what is drawn', () => {
  expect(drawnArea(image('.....', '...#.', '.#...', '.....'))).toEqual({ x: 1, y: 1, width: 3, height: 2 });
  expect(drawnArea(image('#'))).toEqual({ x: 0, y: 0, width: 1, height: 1 });
  expect(drawnArea(image('..', '..'))).toBeUndefined();
});
