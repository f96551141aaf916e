import type { PageViewport } from 'pdfjs-dist';
import type { Pin } from '../../_model/pin';
import { type PinType, PinTypeAnchor } from '../../_model/pin-type';
import { DEFAULT_PIN_ICON, typeOfPin } from '../../_components/pin-select/pin-rows';

const DEFAULT_SIZE = 32;
/** What a gloved finger hits: at least as far from the middle of a marker on each side. */
const REACH = 24;

/** From the upper left corner, as parts of the width and the height. */
export type Place = readonly [left: number, top: number];

/** Keeps its size while the plan is zoomed. */
export interface PinMarker {
  readonly id: string;
  readonly pin: Pin;
  /** On the page. */
  readonly place: Place;
  readonly icon: string;
  /** In pixels. */
  readonly size: number;
  /** Which point of the icon lies on the place. */
  readonly anchor: Place;
}

const SHARES: Readonly<Record<string, number | undefined>> = { TOP: 0, LEFT: 0, BOTTOM: 1, RIGHT: 1 };

export function markerOf(pin: Pin, types: readonly PinType[], viewport: PageViewport): PinMarker {
  const type = typeOfPin(pin, types);
  const [vertical = '', horizontal = ''] = (type?.pinAnchor ?? PinTypeAnchor.CENTER_CENTER).split('_');
  const [x, y] = viewport.convertToViewportPoint(Number(pin.locationX), Number(pin.locationY)) as number[];
  return {
    id: pin.isLocal() ? `localPin${pin.id.secondaryId}` : `remotePin${pin.id.kezId}`,
    pin,
    place: [Number(x) / viewport.width, Number(y) / viewport.height],
    icon: type?.icon || DEFAULT_PIN_ICON,
    size: type?.pinSize ?? DEFAULT_SIZE,
    anchor: [SHARES[horizontal] ?? 0.5, SHARES[vertical] ?? 0.5],
  };
}

/** The location that a pin gets at that place. */
export function locationAt([left, top]: Place, viewport: PageViewport): [x: number, y: number] {
  const [x, y] = viewport.convertToPdfPoint(left * viewport.width, top * viewport.height) as number[];
  return [Number(x), Number(y)];
}

/**
 * The marker whose middle is nearest to a tap within its reach. Markers lie close together, and a finger covers several.
 * @param page as it is shown, in pixels
 */
export function markerAt(
  [left, top]: Place,
  markers: readonly PinMarker[],
  page: { width: number; height: number },
): PinMarker | undefined {
  let nearest: PinMarker | undefined;
  let least = Infinity;
  for (const marker of markers) {
    const { place, size, anchor } = marker;
    const x = (left - place[0]) * page.width - (0.5 - anchor[0]) * size;
    const y = (top - place[1]) * page.height - (0.5 - anchor[1]) * size;
    const distance = Math.hypot(x, y);
    if (Math.max(Math.abs(x), Math.abs(y)) > Math.max(REACH, size / 2) || distance >= least) continue;
    nearest = marker;
    least = distance;
  }
  return nearest;
}
