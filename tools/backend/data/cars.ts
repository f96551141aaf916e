/*
 * Expands a table of short rows into vehicle records, with the telematics fields present just
 * where a row names a status.
 */
import type { Reference } from './reference.ts';

export interface Car extends Reference {
  readonly cartype: Reference;
  /**
   * Can change while the program runs, so a company works on copies of these records.
   */
  actkm: number;
  readonly fin: string;
  readonly istrailer: boolean;
  /** Only vehicles with a telematics unit have one. */
  readonly defaultmanageddevice?: Reference;
  /**
   * Set together with the device, from the same value in the row.
   */
  readonly defaultmanageddevicestatus?: 'SOK' | 'SWRN' | 'SERR';
}

const VAN = { id: 1, label: 'Servicewagen' };
const TRUCK = { id: 2, label: 'Lieferwagen' };
const TRAILER = { id: 3, label: 'Anhänger' };

type Row = [
  id: number,
  label: string,
  type: Reference,
  km: number,
  device?: Car['defaultmanageddevicestatus'],
];

const ROWS: readonly Row[] = [
  [201, 'BS 104 211', VAN, 48210],
  [202, 'BS 104 212', VAN, 91377, 'SOK'],
  [203, 'BS 104 213', VAN, 12904, 'SOK'],
  [204, 'BL 88 340', VAN, 134022, 'SWRN'],
  [205, 'BL 88 341', VAN, 67518],
  [206, 'LÖ-AH 206', VAN, 155890, 'SERR'],
  [207, 'LÖ-AH 207', VAN, 23011, 'SOK'],
  [211, 'BS 210 501', TRUCK, 201345],
  [212, 'BS 210 502', TRUCK, 88213, 'SOK'],
  [213, 'LÖ-AH 213', TRUCK, 119478, 'SOK'],
  [221, 'BS 7 701', TRAILER, 0],
  [222, 'LÖ-AH 722', TRAILER, 0],
];

/**
 * The trailer test compares objects, so a row must use TRAILER itself, not an equal copy. A
 * missing status spreads to nothing, leaving both device keys out; car 202 gets device 9202.
 */
export const cars: readonly Car[] = ROWS.map(([id, label, cartype, actkm, status]) => ({
  id,
  label,
  cartype,
  actkm,
  fin: `WDB9066331S${String(id * 977).padStart(6, '0')}`,
  istrailer: cartype === TRAILER,
  ...(status && {
    defaultmanageddevice: { id: 9000 + id, label: `Telematik ${id}` },
    defaultmanageddevicestatus: status,
  }),
}));
