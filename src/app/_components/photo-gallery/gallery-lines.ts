import type { ExtFile } from '../../_model/ext-file';
import { TimeUtils } from '../../_util/functions/time-utils';

/** Photos side by side, the first ones of a day below its date. */
export interface GalleryLine {
  /** The place of its first photo among all. */
  readonly start: number;
  readonly end: number;
  readonly beginsDay: boolean;
}

export function galleryLines(photos: readonly ExtFile[], columns: number): GalleryLine[] {
  const lines: GalleryLine[] = [];
  let start = 0;
  while (start < photos.length) {
    let end = start + 1;
    while (end < photos.length && end - start < columns && !needsSeparator(photos, end)) end += 1;
    lines.push({ start, end, beginsDay: needsSeparator(photos, start) });
    start = end;
  }
  return lines;
}

/** Whether a date stands before the photo. One whose time is not known belongs to no day. */
function needsSeparator(photos: readonly ExtFile[], index: number): boolean {
  const [before, time] = [photos[index - 1]?.eventTstamp, photos[index]?.eventTstamp];
  return !before || !time || !TimeUtils.isSameDay(before, time);
}
