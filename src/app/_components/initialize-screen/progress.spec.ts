/*
 * Checks the progress for four services, each in a different status.
 */
import { InitializeStatus as Status } from '../../_services/initialize/initialize-aware';
import { loadingProgress } from './progress';

it('counts a loaded service whole, a loading one half and a failed one not at all', () => {
  const statuses = [
    Status.INITIALIZED,
    Status.INITIALIZING,
    Status.NOT_INITIALIZED,
    Status.FAILED_INITIALIZE,
  ];
  // 2 + 1 + 0 + 0 points out of 4 × 2.
  expect(loadingProgress(statuses)).toBe(3 / 8);
});
