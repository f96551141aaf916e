/*
 * Turns a stored last place into a destination, and a destination into the key-value pairs of a
 * request. `lastDestination` looks a job or branch up by its id or builds a `Place` from the
 * stored data; `valuesOf` picks the pairs by the destination's class. Neither keeps state, and
 * undefined leads to undefined in the first and to an empty list in the second.
 */
import type { LastKnownPlace } from '../../../_model/client-state';
import { Branch } from '../../../_model/branch';
import { Place } from '../../../_model/place';
import { Servicejob } from '../../../_model/servicejob';
import type { BranchesService } from '../../../_services/branches/branches.service';
import type { RemoteActionDataValue } from '../../../_model/remote-action-data-value';
import type { ServicejobsService } from '../../../_services/servicejobs/servicejobs.service';

export type Destination = Servicejob | Branch | Place;

/** Nothing where the user was last at something that the device has no longer. */
export function lastDestination(
  last: LastKnownPlace | undefined,
  jobs: Pick<ServicejobsService, 'getServiceJobById'>,
  branches: Pick<BranchesService, 'getBranchById'>,
): Destination | undefined {
  // A job id wins over a branch id, and that over a place. An id that finds nothing does not fall
  // through to the next kind.
  if (last?.sjobId) return jobs.getServiceJobById(last.sjobId);
  if (last?.branchId) return branches.getBranchById(last.branchId);
  return last?.place && new Place(last.place);
}

/** What the request says of where it leads. */
export function valuesOf(
  destination: Destination | undefined,
  requestParamName: string,
): RemoteActionDataValue[] {
  // With 'selected_sjob' as `requestParamName` the first two keys become 'selected_sjobid' and
  // 'selected_sjob_secondarykey'; the others are fixed.
  if (destination instanceof Servicejob)
    return [
      { key: `${requestParamName}id`, value: destination.id.kezId },
      { key: `${requestParamName}_secondarykey`, value: destination.getSecondaryKey() },
      { key: 'next_sjobid', value: destination.id },
      { key: 'next_sjob_secondarykey', value: destination.getSecondaryKey() },
      { key: 'sjoblabel', value: destination.label },
      { key: 'pt', value: 4 },
    ];
  if (destination instanceof Branch)
    return [
      { key: 'selected_branchid', value: destination.id.kezId },
      { key: 'next_branchid', value: destination.id },
      { key: 'branchlabel', value: destination.displayLabel },
      { key: 'pt', value: 4 },
    ];
  if (!destination) return [];
  // After the checks above just a `Place` is left, which adds pairs of its own.
  return [
    { key: 'selected_pt', value: destination.placeType },
    { key: 'next_pt', value: destination.placeType },
    ...destination.generateRemoteActionDataValues(),
  ];
}
