import type { Space } from '../../rows/table-layout';

/** Where the days of a table stand. All in pixels. */
export interface WeekLayout {
  /** For a grid. In a stacked table without the name, which stands above. */
  readonly tracks: string;
  /** With the empty space at the end, which lets also the last day rest beside the name. */
  readonly width: number;
  readonly nameWidth: number;
  readonly dayWidth: number;
  readonly isStacked: boolean;
  /** How far the table is scrolled when a day begins beside the name. */
  readonly rests: readonly number[];
}

interface Definition {
  readonly days: number;
  readonly rowLabelWidth?: number | undefined;
  readonly cellWidth?: number | undefined;
  /** For what stands behind the days. */
  readonly endWidth: number;
}

const USUAL_WIDTH = 200;
const LEAST_NAME_WIDTH = 100;
const NAME_SHARE = 0.4;
/** Of the next day, which tells that there is one. */
const GLIMPSE = 28;
/** Less is no room for a name beside anything. */
const STACKED_BELOW_REM = 15;

/** Whole days beside the name: on a phone one, and the name gives way for it unless the definition says how wide it is. */
export function layOutWeek(definition: Definition, { width: screen, rem, isEndless }: Space): WeekLayout {
  const { days, rowLabelWidth, cellWidth: least = USUAL_WIDTH, endWidth } = definition;
  const isStacked = !isEndless && screen < STACKED_BELOW_REM * rem;
  const usualName = rowLabelWidth ?? USUAL_WIDTH;
  const width = isEndless ? Math.max(screen, usualName + days * least + endWidth) : screen;

  const spare = width - least - GLIMPSE;
  const narrowName = Math.max(LEAST_NAME_WIDTH, Math.min(width * NAME_SHARE, spare));
  const name = rowLabelWidth ?? (spare < USUAL_WIDTH ? narrowName : USUAL_WIDTH);
  const beside = isStacked ? 0 : name;

  const shared = (width - beside - endWidth) / days;
  const room = width - beside - GLIMPSE;
  const whole = Math.max(1, Math.floor(room / least));
  const dayWidth = shared >= least ? shared : Math.max(least, room / whole);

  const hidden = beside + days * dayWidth + endWidth - width;
  const steps = hidden < 1 ? 0 : Math.min(days, Math.ceil(hidden / dayWidth));
  const rests = Array.from({ length: steps + 1 }, (_, step) => step * dayWidth);
  const tracks = [...(isStacked ? [] : [name]), ...Array<number>(days).fill(dayWidth), endWidth];
  return {
    tracks: tracks.map((track) => `${track}px`).join(' '),
    width: width + steps * dayWidth,
    nameWidth: isStacked ? width : name,
    dayWidth,
    isStacked,
    rests,
  };
}
