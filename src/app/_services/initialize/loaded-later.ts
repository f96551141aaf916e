/** A service whose data are too many to be loaded before the first page is shown. */
export interface LoadedLater {
  /** Does not reject. Not to be waited for inside a transaction. */
  whenLoaded(): Promise<void>;
}

export function isLoadedLater(service: unknown): service is LoadedLater {
  return typeof service === 'object' && service !== null && 'whenLoaded' in service;
}
