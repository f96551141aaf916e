import type { Article } from './articles.ts';
import { STATUS, type Job } from './jobs.ts';
import { find, referenceTo, type Reference } from './reference.ts';
import { TOUR, type Tour } from './tours.ts';

/** What the customers of the tours ordered, and the load for sales on the way. */

export interface OrderItem extends Reference {
  readonly material: Reference;
  tour: Reference;
  readonly servicejob?: Reference;
  /** Names the item within its tour; a device gives one to each item that it makes. */
  readonly posidx: string;
  readonly type?: string;
  readonly unit?: string;
  readonly posvalue?: number;
  readonly isdrivingsale?: boolean;
  readonly isalternativearticle?: boolean;
  amtord: number;
  /** Of all that is ordered. */
  weightkilos?: number;
  amtdlv?: number;
  localStorageInfo?: string;
}

const RETURN = 'OITRT';
const DEPOSIT = 'OITDP';

type Row = [
  job: number | undefined,
  article: number,
  amount: number,
  kilos: number,
  price: number,
  more?: object,
];

/** Without a job the goods are the load of the tour. */
const ROWS: readonly Row[] = [
  [5101, 8008, 4, 44, 29.7],
  [5101, 8010, 2, 1, 15, { type: DEPOSIT }],
  [5102, 8001, 6, 9, 24],
  [5102, 8002, 2, 0.4, 18.5],
  [5103, 8009, 2, 42, 61],
  [5103, 8003, 5, 5, 32],
  [5104, 8004, 12, 3.6, 21.9],
  [5105, 8001, 4, 6, 24],
  [5105, 8007, 1, 2.6, 289],
  [5106, 8008, 2, 22, 29.7],
  [5107, 8010, 3, 1.5, 15, { type: RETURN }],
  [5108, 8004, 20, 6, 21.9],
  [5108, 8006, 30, 17.4, 14.2],
  [5109, 8009, 1, 21, 61],
  [5109, 8008, 1, 11, 29.7],
  [5110, 8010, 5, 2.5, 15, { type: RETURN }],
  [5111, 8001, 10, 15, 24],
  [5111, 8013, 1, 14, 310],
  [undefined, 8008, 5, 55, 29.7, { localStorageInfo: 'Regal links' }],
  [undefined, 8009, 3, 63, 61],
  [undefined, 8010, 10, 5, 15],
  [undefined, 8004, 6, 1.8, 19.9, { isalternativearticle: true }],
  [undefined, 8003, 12, 12, 32],
];

const FIRST_ID = 9001;

/** The real ones; beyond those, made-up ones spread over the jobs of the tours. */
export function createOrderItems(
  articles: readonly Article[],
  jobs: readonly Job[],
  tours: readonly Tour[],
  count = 0,
): OrderItem[] {
  const delivery = find(tours, TOUR.delivery);
  const items: OrderItem[] = ROWS.map(([job, article, amtord, weightkilos, posvalue, more], index) => ({
    ...createItem(index, find(articles, article), delivery, job ? find(jobs, job) : undefined),
    amtord,
    weightkilos,
    posvalue,
    ...more,
  }));
  const madeFor = jobs.filter((job) => job.tour && job.status < STATUS.finished).reverse();
  for (let index = items.length; index < count; index += 1) {
    const job = madeFor[index % madeFor.length];
    const article = articles[index % articles.length];
    if (!job?.tour || !article) break;
    items.push({
      ...createItem(index, article, job.tour, job),
      amtord: 1 + (index % 12),
    });
  }
  return items;
}

function createItem(index: number, article: Article, tour: Reference, job?: Job) {
  return {
    id: FIRST_ID + index,
    label: article.label,
    material: referenceTo(article),
    tour: referenceTo(tour),
    ...(job && { servicejob: { id: job.id, label: job.accountingnumber } }),
    posidx: String((index + 1) * 10),
    unit: article.unit,
    type: 'OITDF',
    weightkilos: 1.5,
    posvalue: 12.5,
  };
}
