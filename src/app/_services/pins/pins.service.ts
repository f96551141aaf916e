import type { BehaviorSubject } from 'rxjs';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { Pin } from '../../_model/pin';

/** The pins on the plans of the current jobs. */
export abstract class PinsService {
  /** Those of the server before those set on this device. */
  abstract readonly pins$: BehaviorSubject<Pin[]>;
  /** Both parts of the id must match; they may be texts, as a route gives them. */
  abstract getPinById(id: KEZObjectId | null | undefined): Pin | undefined;
  /**
   * Stores a new pin and tells the server of it. Tells the user when that fails.
   * @returns the pin with its id, or nothing when it could not be stored
   */
  abstract createPin(pin: Pin): Promise<Pin | undefined>;
}
