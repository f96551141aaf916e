import { BehaviorSubject } from 'rxjs';
import type { CargoItemType } from '../../_model/cargo-item-type';
import type { KEZObjectId } from '../../_model/kez-object-id';

/** The kinds of load carriers. */
export abstract class CargoItemTypesService {
  abstract readonly cargoItemTypes$: BehaviorSubject<CargoItemType[]>;
  /** Both parts of the id must match exactly; its `objRef` is not compared. */
  abstract getCargoItemTypeById(id: KEZObjectId | undefined): CargoItemType | undefined;
  abstract getCargoItemTypeByExtId(extId: string | undefined): CargoItemType | undefined;
}
