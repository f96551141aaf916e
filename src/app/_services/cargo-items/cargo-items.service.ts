import { BehaviorSubject } from 'rxjs';
import type { CargoItem, CargoItemDto } from '../../_model/cargo-item';
import type { KEZObject } from '../../_model/kez-object';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { DbTarget } from '../persistence/db-target';

export interface HandedOver {
  amtdlv: number;
  amtreturn: number;
}

/**
 * The load carriers on the way: those on the vehicle have a tour and no job, those at customers a job. Who changes an
 * item changes a copy of it (`copy`) and stores that. Bookings `within` a transaction see those before them in it.
 */
export abstract class CargoItemsService {
  abstract readonly cargoItems$: BehaviorSubject<CargoItem[]>;
  /** Both parts of the id must match exactly; its `objRef` is not compared. */
  abstract getCargoItemById(id: KEZObjectId | undefined, within?: DbTarget): CargoItem | undefined;
  abstract getCargoItemByExtId(extId: string | undefined): CargoItem | undefined;
  /** What is on the vehicle. */
  abstract getNotAssignedCargoItemByTourId(tourId: KEZObjectId | undefined): CargoItem[];
  /** Those at customers, too. */
  abstract getAllCargoItemsOnTour(tourId: KEZObjectId | undefined): CargoItem[];
  abstract getReturnedCargoItemTypeAmountByTourId(
    cargoItemTypeId: KEZObjectId | undefined,
    tourId: KEZObjectId | undefined,
  ): number;
  abstract getAllCargoItemsForServiceJobs(servicejobIds: readonly KEZObjectId[] | undefined): CargoItem[];
  abstract getAllCargoItemsForServiceJob(servicejobId: KEZObjectId | undefined): CargoItem[];

  /** Stores a changed item, or a new one. */
  abstract updateCargoItem(cargoItem: CargoItem, within?: DbTarget): Promise<void>;
  /** Loads the vehicle: adds to the tour's carriers of the type, or begins with the given ones. */
  abstract createCargoItemForTour(
    cargoItemDto: CargoItemDto,
    tour?: KEZObject,
    within?: DbTarget,
  ): Promise<void>;
  abstract createCargoItemFromDto(cargoItemDto: CargoItemDto | undefined, within?: DbTarget): Promise<void>;
  /**
   * Hands carriers from the vehicle to the customer of a job and takes others back.
   * @param booked what an earlier report of it said; the amounts say by how much that was wrong
   */
  abstract assignTourCargoItemtoSjob(
    cargoItem: CargoItem | undefined,
    servicejob: KEZObject | undefined,
    branch: KEZObject | undefined,
    assignAmt: number,
    amtReturn: number,
    within?: DbTarget,
    booked?: HandedOver,
  ): Promise<void>;
}
