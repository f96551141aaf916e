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

/** By the id of the server, else by that of this device, as addresses and forms hold them. */
export function findPin(
  pins: Pick<PinsService, 'getPinById'>,
  kezId: unknown,
  localId: unknown,
): Pin | undefined {
  const find = (part: 'kezId' | 'secondaryId', id: number) =>
    id ? pins.getPinById({ [part]: id, objRef: 'kez/Pin' }) : undefined;
  return find('kezId', Number(kezId)) ?? find('secondaryId', Number(localId));
}
