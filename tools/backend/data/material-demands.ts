/*
 * Answers which material was ordered for a given set of jobs and which deliveries bring it. Two
 * tables hold the data, and materialDemandInfo narrows them step by step: demands by job, then
 * their positions, then the deliveries those positions name. Demands and deliveries get their ids
 * from their place in the table, so the order of the rows matters.
 */
import type { Article } from './articles.ts';
import { cars } from './cars.ts';
import { employees } from './employees.ts';
import { JOB } from './jobs.ts';
import { find, reference, referenceTo } from './reference.ts';
import { today } from './today.ts';

/** Material that was ordered for the building sites, and the lorries that bring it. */

interface Delivery {
  readonly description: string;
  /**
   * Days from today; 0 is a delivery that comes today.
   */
  readonly daysLater: number;
  readonly isPreliminary: boolean;
}

/**
 * A delivery's number is its place here, counted from 1, and DEMANDS refers to it. Inserting a row
 * in front would silently shift those links, so add new ones at the end.
 */
const DELIVERIES: readonly Delivery[] = [
  { description: 'Anlieferung Baustelle, Tor 2', daysLater: 0, isPreliminary: false },
  { description: 'Nachlieferung Pumpengruppe', daysLater: 6, isPreliminary: true },
  { description: 'Sanitärapparate', daysLater: 1, isPreliminary: false },
];

interface Demand {
  readonly job: number;
  readonly number: string;
  readonly positions: readonly (readonly [article: number, amount: number, delivery?: number])[];
}

/** A position without a delivery is still open. */
const DEMANDS: readonly Demand[] = [
  {
    job: JOB.heating,
    number: '2210-1',
    positions: [
      [8005, 2, 1],
      [8006, 36, 1],
      [8007, 1, 2],
      [8004, 8],
    ],
  },
  {
    job: JOB.bathrooms,
    number: '2198-4',
    positions: [
      [8013, 12, 3],
      [8006, 20, 3],
    ],
  },
];

/**
 * Used for the position's link and for the delivery itself, so id and label agree on both sides.
 */
function deliveryReference(number: number) {
  return { id: number, label: `Lieferung ${number}` };
}

export function materialDemandInfo(articles: readonly Article[], jobs: ReadonlySet<number>) {
  // Ids are given before the filter. The demand for the bathrooms keeps id 2 even when the heating
  // job is not asked for.
  const demands = DEMANDS.map((demand, index) => ({
    ...demand,
    id: index + 1,
    label: `Bedarf ${demand.number}`,
  }));
  const wanted = demands.filter(({ job }) => jobs.has(job));
  // Position ids are the demand's id times 100 plus the index: 100 to 103 for the first demand,
  // 200 and 201 for the second. They stay unique up to a hundred positions per demand.
  const positions = wanted.flatMap((demand) =>
    demand.positions.map(([articleId, amount, delivery], index) => {
      const article = find(articles, articleId);
      // A missing delivery number decides three things at once: the status 'Offen', the comment,
      // and the absence of the delivery fields. Pallet and loading order count from 1 within the
      // demand.
      return {
        id: demand.id * 100 + index,
        label: article.label,
        materialdemand: referenceTo(demand),
        material: referenceTo(article),
        materialdescription: article.label,
        amount,
        posstatus: delivery ? 'Geplant' : 'Offen',
        comment: delivery ? '' : 'Liefertermin folgt',
        ...(delivery && {
          materialdelivery: deliveryReference(delivery),
          dlvinfopalletnbr: `P${index + 1}`,
          dlvinfoloadingorder: String(index + 1),
        }),
      };
    }),
  );
  // Open positions put undefined into the set, which does no harm as deliveries have numeric ids.
  // With only the heating job asked for, it holds 1, 2 and undefined, and delivery 3 is dropped
  // below.
  const planned = new Set(positions.map(({ materialdelivery }) => materialdelivery?.id));
  return {
    materialdemands: wanted.map(({ id, label, job, number }) => ({
      id,
      label,
      servicejob: { id: job, label: `A-${job}` },
      demandstatus: 'Bestellt',
      demandnumber: number,
      assignedemployee: reference(employees, 22),
      requestedbyemployee: reference(employees, 1),
      demanddate: today(0, 0, -3),
      extid: `MB${id}`,
    })),
    materialdemandpositions: positions,
    materialdeliveries: DELIVERIES.map(({ description, daysLater, isPreliminary }, index) => ({
      ...deliveryReference(index + 1),
      description,
      car: reference(cars, 212),
      deliverydate: today(7, 30, daysLater),
      ispreliminarydeliverydate: isPreliminary,
    })).filter(({ id }) => planned.has(id)),
  };
}
