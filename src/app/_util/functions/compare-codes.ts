/** By character codes: not what users call sorted, but the same on every device. */
export function compareCodes(a: string, b: string): number {
  return a < b ? -1 : Number(a > b);
}
