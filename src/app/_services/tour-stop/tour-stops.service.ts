import { BehaviorSubject } from 'rxjs';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { TourStop } from '../../_model/tour-stop';

/** The stops of the tours, in no order: the user's order is that of their jobs. */
export abstract class TourStopsService {
  abstract readonly tourStops$: BehaviorSubject<TourStop[]>;
  /** Both parts of the id must match exactly; its `objRef` is not compared. */
  abstract getTourStopById(id: KEZObjectId | undefined): TourStop | undefined;
  abstract getTourStopsByTourId(id: KEZObjectId | undefined): TourStop[];
}
