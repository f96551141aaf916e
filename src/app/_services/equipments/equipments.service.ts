import { BehaviorSubject } from 'rxjs';
import type { Equipment } from '../../_model/equipment';
import type { KEZObjectId } from '../../_model/kez-object-id';

/** The installations at the branches of the worker's current jobs. */
export abstract class EquipmentsService {
  abstract readonly equipments$: BehaviorSubject<Equipment[]>;
  abstract getEquipmentById(id: KEZObjectId | undefined): Equipment | undefined;
}
