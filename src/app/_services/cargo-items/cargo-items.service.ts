import type { KEZObject } from '../../_model/kez-object';
import type { KEZObjectId } from '../../_model/kez-object-id';

/** The load carriers on the way, such as pallets. */
export abstract class CargoItemsService {
  abstract getNotAssignedCargoItemByTourId(
    tourId: KEZObjectId | undefined,
  ): { cargoItemType?: KEZObject | undefined }[];
}
