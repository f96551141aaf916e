import { cargoItemTypes, createCargoItem, type CargoItem } from '../data/cargo.ts';
import { PLACEHOLDER_ARTICLE } from '../data/articles.ts';
import type { OrderItem } from '../data/orders.ts';
import { referenceTo } from '../data/reference.ts';
import type { JsonObject } from '../endpoint.ts';
import { isObject } from '../request-body.ts';
import { numberOf, rowsOf, textOf } from '../values.ts';
import type { Report } from './report.ts';
import { moveJob } from './stops.ts';

/** What the rows of a field book. The device has booked the same on its own copy already. */
type Booking = (
  rows: JsonObject[],
  report: Report,
  formData: JsonObject,
  /** As they were when the form came before. */
  earlier: JsonObject[],
) => void;

interface Field {
  readonly book: Booking;
  /** The member with the rows, where they come in groups. */
  readonly group?: string;
  /** Of a form that comes again, only by how much these have changed is booked. */
  readonly amounts?: readonly string[];
  /** What tells its rows apart. */
  readonly key?: string;
}

function itemOf({ company, body }: Report, posidx: unknown): OrderItem | undefined {
  const tour = numberOf(body.tourkezid);
  return company.orderItems.find((item) => item.tour.id === tour && item.posidx === textOf(posidx));
}

/** An item that the device made: it has given it its place in the tour, by which it finds ours again. */
function addItem(
  report: Report,
  row: JsonObject,
  item: Partial<OrderItem> & Pick<OrderItem, 'material'>,
): void {
  const { company, body } = report;
  const tour = company.tours.find(({ id }) => id === numberOf(body.tourkezid));
  const job = report.findJob(row.assignedsjobid);
  const posidx = textOf(row.newPosidx ?? row.posidx);
  if (!tour || !posidx) return;
  const present = itemOf(report, posidx);
  if (present) {
    present.amtord += item.amtord ?? 0;
    present.amtdlv = (present.amtdlv ?? 0) + (item.amtdlv ?? 0);
    return;
  }
  company.orderItems.push({
    id: company.nextId(),
    label: item.material.label,
    tour: referenceTo(tour),
    posidx,
    ...(job && { servicejob: referenceTo(job) }),
    amtord: 0,
    ...item,
  });
}

/** Goods handed over: ordered ones to their job, others from the load of the tour. */
function deliver(amountName: string, isdrivingsale: boolean): Booking {
  return (rows, report) => {
    for (const row of rows) {
      const amount = numberOf(row[amountName]);
      const item = itemOf(report, row.posidx);
      if (!item || !amount) continue;
      if (item.servicejob) {
        item.amtdlv = (item.amtdlv ?? 0) + amount;
      } else {
        if (item.weightkilos) item.weightkilos *= 1 - amount / item.amtord;
        item.amtord -= amount;
        const { material, posvalue } = item;
        addItem(report, row, {
          material,
          posvalue,
          amtdlv: amount,
          isdrivingsale,
          isalternativearticle: false,
        });
      }
    }
  };
}

function articleOf({ company }: Report, id: unknown) {
  return referenceTo(
    company.articles.get(numberOf(id)) ??
      company.articles.get(PLACEHOLDER_ARTICLE) ?? { id: PLACEHOLDER_ARTICLE, label: '' },
  );
}

/** Onto the vehicle, or with an amount below 0 off it. */
function load({ company, body }: Report, extid: unknown, amount: number): void {
  const tour = company.tours.find(({ id }) => id === numberOf(body.tourkezid));
  const type = cargoItemTypes.find((each) => each.extid === extid);
  if (!tour || !type || !amount) return;
  const loaded = company.cargoItems.find(
    (item) => item.tour?.id === tour.id && !item.servicejob && item.extid === type.extid,
  );
  if (loaded) loaded.amtopen += amount;
  else {
    company.cargoItems.push(
      createCargoItem(company.nextId(), type, { tour: referenceTo(tour), amtopen: amount }),
    );
  }
}

const loadCargo: Booking = (rows, report) => {
  for (const row of rows) load(report, row.extid, numberOf(row.amtloaded));
};

/** What the row has made when its form came before. */
function handedOver(items: CargoItem[], job: number, former: JsonObject = {}): CargoItem | undefined {
  const [amtdlv, amtreturn] = [numberOf(former.amtassign), numberOf(former.amtreturn)];
  if (!amtdlv && !amtreturn) return undefined;
  const ofType = items.filter((item) => item.servicejob?.id === job && item.extid === former.extid);
  const isSame = (item: CargoItem) => item.amtdlv === amtdlv && item.amtreturn === amtreturn;
  // The balance of the load carriers may have changed it since.
  return ofType.findLast(isSame) ?? ofType.at(-1);
}

/** Each form hands over by itself; one that comes again changes what it has handed over. */
const assignCargo: Booking = (rows, report, _formData, earlier) => {
  const { company } = report;
  for (const row of rows) {
    const [amtdlv, amtreturn] = [numberOf(row.amtassign), numberOf(row.amtreturn)];
    const loaded = company.cargoItems.find(({ id }) => id === numberOf(row.id));
    const type = cargoItemTypes.find(({ extid }) => extid === (loaded?.extid ?? row.extid));
    const job = report.findJob(row.assignedsjobid);
    if (!type || !job || (!amtdlv && !amtreturn)) continue;
    if (loaded) loaded.amtopen += amtreturn - amtdlv;
    else load(report, type.extid, amtreturn - amtdlv);
    const present = handedOver(
      company.cargoItems,
      job.id,
      earlier.find(({ extid }) => extid === row.extid),
    );
    if (present) {
      present.amtdlv += amtdlv;
      present.amtreturn += amtreturn;
      continue;
    }
    const place = { servicejob: referenceTo(job), branch: job.branch, tour: job.tour };
    company.cargoItems.push(createCargoItem(company.nextId(), type, { ...place, amtdlv, amtreturn }));
  }
};

/** What a device has made has no number of ours there yet, and is named by its job and its type. */
const balanceCargo: Booking = (rows, { company }) => {
  const named = new Set(rows.map(({ id }) => numberOf(id)));
  for (const row of rows) {
    const isUnnamed = ({ id, servicejob, extid }: CargoItem) =>
      !named.has(id) && servicejob?.id === numberOf(row.jobid) && extid === row.extid;
    const item = company.cargoItems.find(row.id ? ({ id }) => id === numberOf(row.id) : isUnnamed);
    if (!item) continue;
    named.add(item.id);
    item.amtreturn = numberOf(row.amtreturn ?? row.returnamt);
    item.amtopen = numberOf(row.newamtopen);
  }
};

/** The last row holds the cash, which pays what the cards have left open, in the order of the jobs. */
const takeCash: Booking = (rows, report) => {
  const cents = (amount: unknown) => Math.round(numberOf(amount) * 100);
  let cash = cents(rows.at(-1)?.sumpaidcash);
  for (const row of rows.slice(0, -1)) {
    const job = report.findJob(row.jobid);
    if (!job) continue;
    const share = Math.min(cash, Math.max(cents(row.topayamt) - cents(row.paidcard), 0));
    job.paidamtcash = share / 100;
    cash -= share;
  }
};

const addArticles: Booking = (rows, report, formData) => {
  const isAlternative = Boolean(formData.formpi_addorderitem_isalternative);
  for (const row of rows) {
    addItem(report, row, {
      material: articleOf(report, row.matid),
      amtord: numberOf(row.amtord),
      posvalue: numberOf(row.price),
      localStorageInfo: textOf(row.localStorageInfo),
      isalternativearticle: isAlternative,
      isdrivingsale: !isAlternative,
    });
  }
};

const takeBack: Booking = (rows, report, formData) => {
  const type = textOf(formData.formpi_unannoucedreturnorderitem_type);
  for (const row of rows) {
    const material = articleOf(report, row.matid);
    const label = row.matid ? material.label : textOf(row.comment);
    addItem(report, row, { material, label, type, amtdlv: numberOf(row.amtdlv), unit: textOf(row.unit) });
  }
};

const noteStorage: Booking = (rows, { company }) => {
  for (const row of rows) {
    if (!row.localStorageInfo) continue;
    const unplaced = company.orderItems.filter(
      (item) => item.material.id === numberOf(row.matid) && !item.localStorageInfo,
    );
    for (const item of unplaced) item.localStorageInfo = textOf(row.localStorageInfo);
  }
};

const delivered = { book: deliver('amtdlv', false), amounts: ['amtdlv'], key: 'posidx' };

/** By the flag that a field adds to the form's values; the member behind it names the field. */
const FIELDS: Readonly<Record<string, Field>> = {
  formpi_drivingsales: { book: deliver('drivingsale', true), amounts: ['drivingsale'], key: 'posidx' },
  formpi_alternative_orderitems: delivered,
  formpi_orderitems_checklist: { ...delivered, group: 'orderitems' },
  formpi_addorderitem: { book: addArticles, amounts: ['amtord'], key: 'posidx' },
  formpi_unannoucedreturnorderitem: { book: takeBack, amounts: ['amtdlv'], key: 'newPosidx' },
  formpi_stock_checklist: { book: noteStorage, group: 'items' },
  formpi_loadcargoitems: { book: loadCargo, amounts: ['amtloaded'], key: 'extid' },
  formpi_assigncargoitems: { book: assignCargo, amounts: ['amtassign', 'amtreturn'], key: 'extid' },
  formpi_cargoitems: { book: balanceCargo },
  formpi_jobgroupcargoitems: { book: balanceCargo, group: 'cargoitems' },
  formpi_payment: { book: takeCash },
};

/** @param earlier the values that the same form was sent with before */
export function book(report: Report, formData: JsonObject, earlier: JsonObject = {}): void {
  for (const [flag, field] of Object.entries(FIELDS)) {
    if (!formData[flag]) continue;
    const [rows, before] = [formData, earlier].map((values) => {
      const found = rowsOf(values[textOf(values[`${flag}_key`])]);
      const { group } = field;
      return group ? found.flatMap((entry) => rowsOf(entry[group])) : found;
    });
    field.book(changesOf(field, rows ?? [], before ?? []), report, formData, before ?? []);
  }
  if (formData.formpi_move_to_tour) moveToTour(report, formData[textOf(formData.formpi_move_to_tour_key)]);
}

function changesOf({ amounts, key = '' }: Field, rows: JsonObject[], before: JsonObject[]): JsonObject[] {
  if (!amounts || !before.length) return rows;
  const left = new Map(before.map((row) => [textOf(row[key]), row]));
  const minus = (row: JsonObject, other: JsonObject) =>
    Object.fromEntries(amounts.map((name) => [name, numberOf(row[name]) - numberOf(other[name])]));
  const changed = rows.map((row) => {
    const former = left.get(textOf(row[key]));
    left.delete(textOf(row[key]));
    return former ? { ...row, ...minus(row, former) } : row;
  });
  return [...changed, ...[...left.values()].map((row) => ({ ...row, ...minus({}, row) }))];
}

/** The chosen option is JSON text: a list with one move. */
function moveToTour(report: Report, option: unknown): void {
  const moves: unknown = JSON.parse(textOf(option) || '[]');
  for (const { targetTourId, sjobIdList } of rowsOf(moves).filter(isObject)) {
    const tour = report.company.tours.find(({ id }) => id === numberOf(targetTourId));
    for (const id of textOf(sjobIdList).split(',')) {
      const job = report.findJob(id);
      if (job && tour) moveJob(report.company, job, tour);
    }
  }
}
