/*
 * Turns jobs and branches into navigation targets, and jobs into sorted list items. Both kinds of
 * target go through one function that chooses between coordinates and address text.
 */
import type { DataListItem } from '../../_model/data-list-item';
import type { Branch } from '../../_model/branch';
import type { Servicejob } from '../../_model/servicejob';
import type { NavigationTarget } from '../../_services/navigation/map-query';
import { compareCodes } from '../../_util/functions/compare-codes';
import { isDefinedAndNotNull } from '../../_util/functions/values';

interface Located {
  geodataisaddresspreciseormanual?: boolean | undefined;
  validlatitude?: number | undefined;
  validlongitude?: number | undefined;
}

/** A place that is not where the address is found on the map goes by its coordinates. */
function target(name: string, place: Located, addr: string): NavigationTarget {
  const { geodataisaddresspreciseormanual, validlatitude: latitude, validlongitude: longitude } = place;
  // Compared with null and undefined rather than by truthiness, so a coordinate of 0 is still a
  // valid target here.
  return geodataisaddresspreciseormanual && isDefinedAndNotNull(latitude) && isDefinedAndNotNull(longitude)
    ? { name, coords: { latitude, longitude } }
    : { name, addr };
}

export function targetOfJob(job: Servicejob): NavigationTarget {
  return target(job.displayLabel, job, `${job.pcdecity ?? ''}, ${job.fullstreet ?? ''}`);
}

export function targetOfBranch(branch: Branch): NavigationTarget {
  return target(branch.displayLabel, branch, branch.location.label);
}

export function jobItems(jobs: readonly Servicejob[]): DataListItem[] {
  // The job itself serves as the id, so a tap hands back the whole object. Sorting works on the
  // array made by map and leaves the given one as it was.
  return jobs
    .map((job) => ({ id: job, title: job.label, subtitle: addressOf(job), rightIcon: 'navigate' }))
    .sort((a, b) => compareCodes(a.title, b.title));
}

function addressOf({ pcdecity, fullstreet, validlatitude, validlongitude }: Servicejob): string {
  const lines = [pcdecity, fullstreet].filter(Boolean);
  // Coordinates stand in only when both city and street are empty, for example "47.5, 7.6".
  if (!lines.length && validlatitude && validlongitude) return `${validlatitude}, ${validlongitude}`;
  return lines.join(', ');
}
