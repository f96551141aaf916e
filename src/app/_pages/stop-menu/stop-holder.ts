import type { Servicejob } from '../../_model/servicejob';
import type { TourStop } from '../../_model/tour-stop';
import { groupBy } from '../../_util/functions/group-by';

/** A stop with its jobs of the tour, the one planned first in front. */
export interface StopHolder {
  stop: TourStop;
  sjobs: Servicejob[];
}

/** Pairs stops with jobs, in the order in which the driver visits them. */
export function stopHoldersOf(stops: readonly TourStop[], jobs: readonly Servicejob[]): StopHolder[] {
  const inOrder = [...jobs].sort((a, b) => (a.plannedtime ?? 0) - (b.plannedtime ?? 0));
  const jobsOfStops = groupBy(inOrder, ({ tourStop }) => tourStop?.id.kezId);
  return stops
    .map((stop) => ({ stop, sjobs: jobsOfStops.get(stop.id.kezId) ?? [] }))
    .sort((a, b) => compare(lowestNumber(a.sjobs), lowestNumber(b.sjobs)));
}

/** Also one without jobs. */
export function isFinished({ sjobs }: StopHolder): boolean {
  return sjobs.every(({ isJobFinished }) => isJobFinished);
}

/** Jobs without a number come last. */
function lowestNumber(jobs: readonly Servicejob[]): number {
  return Math.min(...jobs.map(({ tourordernumber }) => tourordernumber ?? Infinity));
}

function compare(a: number, b: number): number {
  return a === b ? 0 : a - b;
}

export interface NewOrder {
  /** The jobs of the open stops, in their new order, with the numbers they get. */
  numbers: ReadonlyMap<Servicejob, number>;
  /** What the server is told: the finished jobs first. */
  reported: Servicejob[];
}

/**
 * Numbers the jobs of the stops anew, from the lowest number that they have now.
 * @param jobs all of the tour
 */
export function numberAnew(stops: readonly StopHolder[], jobs: readonly Servicejob[]): NewOrder {
  const moved = stops.flatMap(({ sjobs }) => sjobs);
  const lowest = lowestNumber(moved);
  const first = Number.isFinite(lowest) ? lowest : 1;
  const finished = jobs
    .filter(({ isJobFinished }) => isJobFinished)
    .sort((a, b) => compare(a.tourordernumber ?? Infinity, b.tourordernumber ?? Infinity));
  return {
    numbers: new Map(moved.map((job, index) => [job, first + index])),
    reported: [...finished, ...moved],
  };
}
