import type { LoadingService } from './loading.service';

/**
 * Makes a button's handler that does its work under the loading indicator. Taps that come before the indicator
 * covers the button count as one.
 */
export function underIndicator<A extends unknown[], T>(
  loadingService: Pick<LoadingService, 'showLoading' | 'dismissLoading'>,
  work: (...values: A) => Promise<T>,
): (...values: A) => Promise<T | undefined> {
  let isBusy = false;
  return async (...values) => {
    if (isBusy) return undefined;
    isBusy = true;
    try {
      await loadingService.showLoading();
      return await work(...values);
    } finally {
      // Not later: the user may tap again while the indicator fades.
      isBusy = false;
      await loadingService.dismissLoading();
    }
  };
}
