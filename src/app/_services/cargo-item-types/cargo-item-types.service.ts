import type { KEZObjectId } from '../../_model/kez-object-id';

/** The kinds of load carriers. */
export abstract class CargoItemTypesService {
  abstract getCargoItemTypeById(
    id: KEZObjectId | undefined,
  ): { selfWeightKilos?: number | undefined } | undefined;
}
