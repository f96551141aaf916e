import { messageOf } from '../../_util/functions/error-details';

/** What the failures of the permission policy say. */
export enum LocationError {
  /** The device's location services are off. */
  LOCATION_MUST_BE_ACTIVATED = 'locationmustbeactivated',
  LOCATION_MUST_BE_ALLOWED = 'locationmustbeallowed',
}

export function isLocationError(error: unknown): boolean {
  return Object.values<string | undefined>(LocationError).includes(messageOf(error));
}
