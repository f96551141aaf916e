/** Reads "0,25" and "0.25", whatever the phone's keyboard offers. What is no number counts as none. */
export function toRadius(text: string): number {
  return Number(text.trim().replace(',', '.')) || 0;
}
