import type { Job } from './jobs.ts';
import { find, referenceTo, type Reference } from './reference.ts';
import { TOUR, type Tour } from './tours.ts';

/** What goods travel in or on: it is lent to the customers and comes back. */

export interface CargoItemType extends Reference {
  readonly name: string;
  readonly extid: string;
  readonly itemvalue: number;
}

export const cargoItemTypes: readonly CargoItemType[] = [
  cargoItemType(1, 'Rollbehälter', 'RB', 80, 38),
  cargoItemType(2, 'Europalette', 'EP', 25, 25),
  cargoItemType(3, 'Werkzeugkiste', 'WK', 60, 6),
];

function cargoItemType(id: number, name: string, extid: string, itemvalue: number, selfweightkilos: number) {
  const size = { selfvolumelitres: 900, selfspacesquaremetres: 0.96 };
  return { id, label: name, name, extid, sortkey: String(id), itemvalue, selfweightkilos, ...size };
}

export interface CargoItem extends Reference {
  readonly name: string;
  readonly extid: string;
  readonly itemvalue: number;
  tour?: Reference;
  readonly servicejob?: Reference;
  readonly branch?: Reference;
  readonly cargoitemtype: Reference;
  amtopen: number;
  amtdlv: number;
  amtreturn: number;
}

/** Without a job it is on the vehicle. */
const ROWS: readonly (readonly [type: number, amtopen: number, job?: number])[] = [
  [1, 8],
  [2, 4],
  [1, 1, 5102],
  [1, 2, 5105],
  [2, 1, 5108],
];

const FIRST_ID = 9101;

export function createCargoItems(jobs: readonly Job[], tours: readonly Tour[]): CargoItem[] {
  const tour = referenceTo(find(tours, TOUR.delivery));
  return ROWS.map(([type, amtopen, jobId], index) => {
    const job = jobId ? find(jobs, jobId) : undefined;
    const place = job ? { servicejob: referenceTo(job), branch: job.branch } : {};
    return createCargoItem(FIRST_ID + index, find(cargoItemTypes, type), { tour, amtopen, ...place });
  });
}

export function createCargoItem(id: number, type: CargoItemType, more: Partial<CargoItem>): CargoItem {
  const { label, name, extid, itemvalue } = type;
  return {
    id,
    label,
    name,
    extid,
    itemvalue,
    amtopen: 0,
    amtdlv: 0,
    amtreturn: 0,
    cargoitemtype: referenceTo(type),
    ...more,
  };
}
