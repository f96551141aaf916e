import type { KEZObject } from './kez-object';

/** What the device knows better than the next download: some attributes of one object with their values. */
export type LocalStatus = Readonly<Record<string, unknown>>;

/**
 * Lays the device's values over a record of the server. A value of 0, false or "" lets the server's stand.
 * @param write sets one of the object's attributes; without it, the property of that name
 */
export function applyLocalStatus<T extends KEZObject>(
  object: T,
  attributes: readonly string[],
  localStatus: LocalStatus | undefined,
  write = (attribute: string, value: unknown): void => void Object.assign(object, { [attribute]: value }),
): T {
  for (const attribute of localStatus ? attributes : []) {
    const value = localStatus?.[attribute];
    if (value) write(attribute, value);
  }
  return object;
}
