/**
 * Does the work once, for all who ask. After a failure the next one who asks tries again, since what was missing
 * may be there by then.
 */
export function sharedAttempt<T>(work: () => Promise<T>): () => Promise<T> {
  let attempt: Promise<T> | undefined;
  return () =>
    (attempt ??= work().catch((error: unknown) => {
      attempt = undefined;
      throw error;
    }));
}
