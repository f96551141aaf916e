/** Makes a button's handler of work that shows itself, such as a modal. Taps that come while it runs do nothing. */
export function oneAtATime<A extends unknown[]>(
  work: (...values: A) => Promise<unknown>,
): (...values: A) => Promise<void> {
  let isBusy = false;
  return async (...values) => {
    if (isBusy) return;
    isBusy = true;
    try {
      await work(...values);
    } finally {
      isBusy = false;
    }
  };
}
