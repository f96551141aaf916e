export interface Area {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** The smallest box around all that is not fully transparent; nothing when there is none. */
export function drawnArea({ data, width, height }: ImageData): Area | undefined {
  let [left, top, right, bottom] = [width, height, -1, -1];
  for (let y = 0; y < height; y++)
    for (let x = 0; x < width; x++)
      if (data[(y * width + x) * 4 + 3]) {
        left = Math.min(left, x);
        right = Math.max(right, x);
        top = Math.min(top, y);
        bottom = y;
      }
  return right < 0 ? undefined : { x: left, y: top, width: right - left + 1, height: bottom - top + 1 };
}
