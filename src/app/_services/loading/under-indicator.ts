import type { LoadingService } from './loading.service';

/**
 * Makes a button's handler that does its work under the loading indicator. Taps that come before the indicator
 * covers the button count as one.
 * @param text says what takes its time, where users should know
 */
export function underIndicator<A extends unknown[], T>(
  loadingService: Pick<LoadingService, 'showLoading' | 'dismissLoading'>,
  work: (...values: A) => Promise<T>,
  text?: () => Promise<string>,
): (...values: A) => Promise<T | undefined> {
  let isBusy = false;
  return async (...values) => {
    if (isBusy) return undefined;
    isBusy = true;
    try {
      await loadingService.showLoading(await text?.());
      return await work(...values);
    } finally {
      // Not later: the user may tap again while the indicator fades.
      isBusy = false;
      await loadingService.dismissLoading();
    }
  };
}
