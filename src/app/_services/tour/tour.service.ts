import { BehaviorSubject } from 'rxjs';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { Tour, TOUR_LOCALSTATUS_ATTRIBUTES } from '../../_model/tour';
import type { DbTarget } from '../persistence/db-target';

/** What the device changes of a tour. */
export type TourChanges = Partial<Pick<Tour, (typeof TOUR_LOCALSTATUS_ATTRIBUTES)[number]>>;

/** The tours of the last download of jobs. */
export abstract class TourService {
  abstract readonly tours$: BehaviorSubject<Tour[]>;
  /** Both parts of the id must match exactly; its `objRef` is not compared. */
  abstract getTourById(id: KEZObjectId | undefined): Tour | undefined;
  abstract updateTour(id: KEZObjectId, changes: TourChanges, within?: DbTarget): Promise<void>;
}
