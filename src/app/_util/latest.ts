import { catchError, EMPTY, from, OperatorFunction, switchMap } from 'rxjs';

/**
 * Loads at each event and gives the result, unless another event has come meanwhile. A failure reaches the global error
 * handler, and the next event tries again.
 */
export function latest<T>(load: () => Promise<T>): OperatorFunction<unknown, T> {
  return switchMap(() =>
    from(load()).pipe(
      catchError((error: unknown) => {
        reportError(error);
        return EMPTY;
      }),
    ),
  );
}
