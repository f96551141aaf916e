/*
 * Checks how a pin becomes a marker on a page of known size and which marker a tap finds. The
 * helper merges each case over a default pin, so a case names only what it changes.
 */
import type { PageViewport } from 'pdfjs-dist';
import { Pin, type PinDto } from '../../_model/pin';
import { PinType } from '../../_model/pin-type';
import { markerAt, markerOf } from './pin-marker';

/** 200 x 100 points, whose origin is at the lower left. */
const VIEWPORT = {
  width: 200,
  height: 100,
  // Flips the vertical axis as PDF does: y 75 comes out as 25 from the top, which is the share
  // 0.25.
  convertToViewportPoint: (x: number, y: number) => [x, 100 - y],
} as Partial<PageViewport> as PageViewport;
/**
 * The shown page is twice as large as the viewport, so 0.01 of its width is 4 pixels.
 */
const PAGE = { width: 400, height: 200 };
const TYPES = [
  PinType.fromDto({ id: 1, icon: 'flag' }, { pinsize: 40, anchor: 'BOTTOM_LEFT' }),
  PinType.fromDto({ id: 2 }, { anchor: 'SOMEWHERE' }),
];

const marker = (dto: PinDto) =>
  markerOf(Pin.fromDto({ locationx: 50, locationy: 75, ...dto }), TYPES, VIEWPORT);

it.each<[string, PinDto, object]>([
  ['as its type says', { pintypeid: 1 }, { icon: 'flag', size: 40, anchor: [0, 1] }],
  [
    'of a type that says nothing useful',
    { pintypeid: 2 },
    { icon: 'crosshairs', size: 32, anchor: [0.5, 0.5] },
  ],
  ['of an unknown type', { pintypeid: 9 }, { icon: 'crosshairs', size: 32, anchor: [0.5, 0.5] }],
])('draws a pin %s', (_, dto, looks) => {
  expect(marker({ id: 7, ...dto })).toMatchObject({ id: 'remotePin7', place: [0.25, 0.25], ...looks });
});

it('tells a pin of this device from one of the server', () => {
  expect(marker({ secondaryid: 7 }).id).toBe('localPin7');
});

it.each([
  ['the nearest of two that touch', [0.26, 0.25], 'remotePin1'],
  ['a small one beside the finger', [0.25 + 23 / 400, 0.25], 'remotePin2'],
  ['one that stands above its place', [0.55, 0.4], 'remotePin3'],
  ['nothing further away', [0.5, 0.9], undefined],
])('a tap finds %s', (_, [left = 0, top = 0], expected) => {
  const markers = [
    marker({ id: 1 }),
    marker({ id: 2, locationx: 55 }),
    marker({ id: 3, pintypeid: 1, locationx: 100, locationy: 50 }),
  ];
  // The first tap lies 4 pixels from pin 1 and 6 from pin 2. The third hits the middle of pin 3
  // exactly: 20 pixels right of its place and 20 above, half of its size 40 each way. The last is
  // 100 pixels below that middle.
  expect(markerAt([left, top], markers, PAGE)?.id).toBe(expected);
});
