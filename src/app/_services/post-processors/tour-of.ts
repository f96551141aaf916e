import type { KEZObjectId } from '../../_model/kez-object-id';
import { Servicejob } from '../../_model/servicejob';
import { TourStop } from '../../_model/tour-stop';
import type { ClientStateService } from '../client-state/client-state.service';
import type { Submission } from './post-processor';

/** The tour whose goods a form books. One that is changed later stays with its own, though another may have begun. */
export function tourOf(
  { object, before }: Submission,
  clientState: ClientStateService,
): KEZObjectId | undefined {
  const own = object instanceof Servicejob || object instanceof TourStop ? object.tour?.id : undefined;
  return (before && own) ?? clientState.theState.value?.tourId;
}
