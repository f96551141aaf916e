/*
 * Supplies the records about goods: articles, ordered goods, load carriers, bills of quantities
 * and the material demand of a job. Short tuples hold the data, and small builder functions widen
 * them into records. Articles, carrier types and bill data are built once while the module loads
 * and then shared; order items, cargo items and the demand answer are built anew by each call.
 * Records are tied together by id through reference() and jobOf(), so an id changed in one table
 * has to be changed wherever another table names it.
 */
import { cars } from './cars.ts';
import { employees } from './employees.ts';
import { reference, type Reference } from './reference.ts';
import { today } from './today.ts';
import { BILL_OF_QUANTITIES, JOB, TOUR } from './work.ts';

/**
 * The fields in more are spread last over the derived ones, so a key there can add a field or
 * replace a derived one.
 */
type MaterialRow = [id: number, name: string, unit: string, group: string, gtin: string, more?: object];

const MATERIAL_ROWS: readonly MaterialRow[] = [
  [8001, 'Luftfilter F7 592x592', 'Stk', 'Lüftung', '7610000080018'],
  [8002, 'Keilriemen SPZ 1250', 'Stk', 'Lüftung', '7610000080025'],
  [
    8003,
    'Kältemittel R-290',
    'kg',
    'Kälte',
    '7610000080032',
    { isweighingmaterial: true, weighttolerance: 5 },
  ],
  [8004, 'Thermostatkopf K', 'Stk', 'Heizung', '7610000080049'],
  [8005, 'Heizkreisverteiler 6-fach', 'Stk', 'Heizung', '7610000080056'],
  [8006, 'Kupferrohr 22 mm', 'm', 'Heizung', '7610000080063'],
  [8007, 'Umwälzpumpe 25-60', 'Stk', 'Heizung', '7610000080070'],
  [
    8008,
    'Entkalker 10 l',
    'Kan',
    'Verbrauch',
    '7610000080087',
    { additionalinfotexthtml: '<b>Ätzend.</b> Handschuhe tragen.' },
  ],
  [8009, 'Glykol 20 l', 'Kan', 'Verbrauch', '7610000080094'],
  [8010, 'Pfandkanister', 'Stk', 'Pfand', '7610000080100', { isdeposit: true }],
  [8011, 'Fremdartikel', 'Stk', 'Diverses', '', { isexternal: true }],
  [8012, 'Unbekannter Artikel', 'Stk', 'Diverses', '', { isplaceholdermaterial: true }],
];

/**
 * Derives the search and grouping fields from the row: 'Heizung' gives the groupid 'HEI', and
 * 'Umwälzpumpe 25-60' gives the searchkey 'Umwälzpumpe'. An empty gtin yields an empty
 * itemidentifier list instead of an entry with a blank label.
 */
export const materials = MATERIAL_ROWS.map(([id, name, unit, group, gtin, more]) => ({
  id,
  label: name,
  name,
  unit,
  groupid: group.slice(0, 3).toUpperCase(),
  categoryname: group,
  subgroupname: group,
  searchkey: name.split(' ')[0],
  extid: `M${id}`,
  costcenter: 100,
  wtrelevant: true,
  sortkey: String(id),
  articleimages: String(id),
  itemidentifier: gtin ? [{ label: gtin, syscode: 'NOTHING' }] : [],
  ...more,
}));

/** Articles on the vehicles, which pickers show first. */
export const materialsOnTheMove = [8008, 8009, 8010];

/**
 * One object shared by the order items and cargo items, so changing a field on it would show in
 * records already handed out.
 */
const tour = { id: TOUR.delivery, label: 'Tour Basel' };

/**
 * The order of the tuple matters, because job and type are optional and can only be left off from
 * the end: a type needs a job before it.
 */
type OrderRow = [id: number, material: number, amount: number, weight: number, job?: number, type?: string];

/** Without a job the goods are the load of the tour. */
const ORDER_ROWS: readonly OrderRow[] = [
  [9001, 8008, 4, 44, 5101],
  [9002, 8010, 2, 1, 5101, 'OITDP'],
  [9003, 8001, 6, 9, 5102],
  [9004, 8009, 2, 42, 5103],
  [9005, 8004, 12, 3.6, 5104],
  [9006, 8010, 3, 1.5, 5105, 'OITRT'],
  [9007, 8008, 5, 55],
  [9008, 8010, 10, 5],
];

/**
 * Position numbers go up in tens by row order, from '10' for the first row to '80' for the eighth.
 * The value is the amount times a flat 12.5, so 4 pieces give 50.
 */
export function orderItems() {
  // The default type applies only where the row ends before it; row 9002 keeps its 'OITDP'.
  return ORDER_ROWS.map(([id, materialId, amtord, weightkilos, jobId, type = 'OITDF'], index) => {
    const material = reference(materials, materialId);
    // A row without a job spreads undefined, which adds nothing, so servicejob is absent rather
    // than present and empty.
    return {
      id,
      label: material.label,
      material,
      tour,
      ...(jobId && { servicejob: jobOf(jobId) }),
      posidx: String((index + 1) * 10),
      amtord,
      unit: materials.find((candidate) => candidate.id === materialId)?.unit,
      type,
      weightkilos,
      posvalue: amtord * 12.5,
    };
  });
}

/**
 * These calls stand above cargoItemType, which works because function declarations are hoisted.
 * Turned into a const arrow function, it would throw while the module loads.
 */
export const cargoItemTypes = [
  cargoItemType(1, 'Rollbehälter', 'RB', 80, 38),
  cargoItemType(2, 'Europalette', 'EP', 25, 25),
  cargoItemType(3, 'Werkzeugkiste', 'WK', 60, 6),
];

/**
 * Volume and floor space are the same for the three carriers; only value and own weight come from
 * the caller.
 */
function cargoItemType(id: number, name: string, extid: string, itemvalue: number, selfweightkilos: number) {
  const size = { selfvolumelitres: 900, selfspacesquaremetres: 0.96 };
  return { id, label: name, name, extid, sortkey: String(id), itemvalue, selfweightkilos, ...size };
}

/**
 * Amounts and the job go in through more, so 9103 alone belongs to a job and the other two only to
 * the tour.
 */
export function cargoItems() {
  return [
    cargoItem(9101, 1, { amtopen: 6 }),
    cargoItem(9102, 2, { amtopen: 4 }),
    cargoItem(9103, 1, { amtopen: 1, servicejob: jobOf(5102) }),
  ];
}

/**
 * Label, name, number and value are copied from the type. An id that is not in cargoItemTypes
 * leaves these four undefined.
 */
function cargoItem(id: number, typeId: number, more: object) {
  const type = cargoItemTypes.find((candidate) => candidate.id === typeId);
  return {
    id,
    label: type?.label,
    name: type?.name,
    extid: type?.extid,
    itemvalue: type?.itemvalue,
    amtdlv: 0,
    amtreturn: 0,
    tour,
    cargoitemtype: reference(cargoItemTypes, typeId),
    ...more,
  };
}

/**
 * The spread makes a copy, so servicejob is not written into the imported object that the
 * positions below refer to.
 */
export const billsOfQuantities = [{ ...BILL_OF_QUANTITIES, servicejob: jobOf(JOB.heating) }];

export const billPositions = [
  billPosition(1, '010', 'Verteiler montieren', 1, 'Stk'),
  billPosition(2, '020', 'Rohrleitung verlegen', 36, 'm'),
  billPosition(3, '030', 'Dämmung anbringen', 36, 'm'),
];

/**
 * The prefix of baskey is written out and not built from groups: '010' becomes '24.01.010'. A
 * change to hg or og therefore has to be made in both places.
 */
function billPosition(id: number, boqposnr: string, shortname: string, amount: number, unit: string) {
  const groups = { hg: '24', og: '01', lg: '01', ulg: '' };
  return {
    id,
    label: shortname,
    ...groups,
    boqposnr,
    baskey: `24.01.${boqposnr}`,
    shortname,
    amount,
    unit,
    billofquantities: BILL_OF_QUANTITIES,
  };
}

/** Material that was ordered for a job, and the delivery that brings part of it. */
export function materialDemandInfo() {
  // Both references are spread into their own records and also put into the positions, which keeps
  // the ids on the two sides equal.
  const demand: Reference = { id: 1, label: 'Bedarf 2210-1' };
  const delivery: Reference = { id: 1, label: 'Lieferung Erlenmatt' };
  // Fills the fields common to the positions; status, delivery and comment differ and come in
  // through more.
  const position = (id: number, materialId: number, amount: number, more: object = {}) => {
    const material = reference(materials, materialId);
    return {
      id,
      label: material.label,
      materialdemand: demand,
      material,
      materialdescription: material.label,
      amount,
      ...more,
    };
  };
  // The first two positions point to the delivery, on pallets P1 and P2. The third has no
  // materialdelivery key, which marks it as the part that this delivery does not bring.
  return {
    materialdemands: [
      {
        ...demand,
        servicejob: jobOf(JOB.heating),
        demandstatus: 'Bestellt',
        demandnumber: '2210-1',
        assignedemployee: reference(employees, 22),
        requestedbyemployee: reference(employees, 1),
        demanddate: today(0, 0, -3),
        extid: 'MB1',
      },
    ],
    materialdemandpositions: [
      position(1, 8005, 2, { posstatus: 'Geplant', materialdelivery: delivery, dlvinfopalletnbr: 'P1' }),
      position(2, 8006, 36, { posstatus: 'Geplant', materialdelivery: delivery, dlvinfopalletnbr: 'P2' }),
      position(3, 8007, 1, { posstatus: 'Offen', comment: 'Liefertermin folgt' }),
    ],
    materialdeliveries: [
      {
        ...delivery,
        description: 'Anlieferung Baustelle, Tor 2',
        car: reference(cars, 212),
        deliverydate: today(0, 0, 1),
        ispreliminarydeliverydate: true,
      },
    ],
  };
}

/**
 * Builds the reference from the number alone, 5102 giving 'A-5102', without looking whether such a
 * job exists.
 */
function jobOf(id: number): Reference {
  return { id, label: `A-${id}` };
}
