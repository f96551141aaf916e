import { BehaviorSubject } from 'rxjs';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { Tour } from '../../_model/tour';
import type { DbTarget } from '../persistence/db-target';

/** The tours of the last download of jobs. */
export abstract class TourService {
  abstract readonly tours$: BehaviorSubject<Tour[]>;
  /** Both parts of the id must match exactly; its `objRef` is not compared. */
  abstract getTourById(id: KEZObjectId | undefined): Tour | undefined;
  /** Saves a tour that was changed on this device. */
  abstract updateTour(tour: Tour, within?: DbTarget): Promise<void>;
}
