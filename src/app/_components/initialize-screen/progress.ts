/*
 * Condenses the statuses of the services into one share of loading done.
 */
import { InitializeStatus } from '../../_services/initialize/initialize-aware';

const POINTS: Partial<Record<InitializeStatus, number>> = {
  [InitializeStatus.INITIALIZING]: 1,
  [InitializeStatus.INITIALIZED]: 2,
};

/** From 0 to 1. */
export function loadingProgress(statuses: readonly InitializeStatus[]): number {
  const points = statuses.reduce((sum, status) => sum + (POINTS[status] ?? 0), 0);
  // Two points per service are the most; an empty list gives 0, not `NaN`.
  return statuses.length ? points / (2 * statuses.length) : 0;
}
