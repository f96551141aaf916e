/*
 * Supplies the kinds of pin and a few sample pins on the pages of two plans. A row holds only what
 * differs between pins; createPins adds an id, the colour of the pin's kind and a creation time
 * two days back.
 */
import { PLAN } from './ext-files.ts';
import type { MadeRecord } from './reference.ts';
import { today } from './today.ts';

/** Places on the plans. */

export const pinTypes = [
  pinType(1, 'Mangel', 'triangle-exclamation', '#d9480f'),
  pinType(2, 'Notiz', 'note-sticky', '#1971c2'),
];

/**
 * A function declaration is hoisted, so pinTypes above can call it while the module loads.
 */
function pinType(id: number, name: string, icon: string, defaultcolor: string) {
  return { id, name, description: '', icon, pinsize: 32, anchor: 'BOTTOM_CENTER', defaultcolor };
}

export interface Pin extends MadeRecord {
  readonly name: string;
  /** The number of the plan. */
  readonly extfileid: number;
}

type Row = [plan: number, page: number, type: number, name: string, x: number, y: number];

const ROWS: readonly Row[] = [
  [PLAN.heating, 1, 1, 'Leitung undicht', 180, 420],
  [PLAN.heating, 1, 2, 'Hauptabsperrung', 390, 610],
  [PLAN.heating, 2, 1, 'Beschriftung fehlt', 240, 300],
  [PLAN.bathrooms, 1, 2, 'Schacht offen', 420, 200],
];

export function createPins(): Pin[] {
  // Ids follow the row order from 1. The tickets name pins 1 and 3 by hand, so new rows belong at
  // the end.
  return ROWS.map(([extfileid, page, pintypeid, name, locationx, locationy], index) => ({
    id: index + 1,
    name,
    description: '',
    extfileid,
    pintypeid,
    locationx,
    locationy,
    page,
    color: pinTypes.find(({ id }) => id === pintypeid)?.defaultcolor,
    entitycreatedtstamp: today(14, 0, -2),
    createdby: 'petra',
  }));
}
