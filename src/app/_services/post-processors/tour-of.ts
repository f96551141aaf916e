import type { KEZObject } from '../../_model/kez-object';
import type { KEZObjectId } from '../../_model/kez-object-id';
import { Servicejob } from '../../_model/servicejob';
import { Tour } from '../../_model/tour';
import { TourStop } from '../../_model/tour-stop';
import type { ClientStateService } from '../client-state/client-state.service';
import type { Submission } from './post-processor';

/**
 * The tour that the request of a form names, and whose goods it books. One that is changed later stays with its own, though
 * another may have begun.
 */
export function tourOf(
  { object, before }: Pick<Submission, 'object' | 'before'>,
  clientState: ClientStateService,
): KEZObjectId | undefined {
  return (before && ownTour(object)) ?? clientState.theState.value?.tourId;
}

/** The tour to which the object of a form belongs, if that is sure. */
export function ownTour(object: KEZObject | undefined): KEZObjectId | undefined {
  if (object instanceof Tour) return object.id;
  return object instanceof Servicejob || object instanceof TourStop ? object.tour?.id : undefined;
}
