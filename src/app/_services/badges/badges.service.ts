import { BehaviorSubject } from 'rxjs';
import type { Servicejob } from '../../_model/servicejob';
import type { TourStop } from '../../_model/tour-stop';

/**
 * Counters of unfinished forms, each under the form's id, the type of its object and the object's id, joined by ";".
 * A missing part stays empty.
 */
export type InstanceAmounts = Record<string, number>;

/** How far the user has come with the order items of a stop, under the stop's key for form data. */
export type ChecklistStates = Record<string, 'STARTED' | 'FINISHED'>;

/** The counters and marks that menu entries and lists show. */
export interface Badges {
  /** Requests that still waited after the last failed transmission. */
  cachedRemoteActions?: number;
  multiinstanceamount?: InstanceAmounts;
  jobsectioninstanceamount?: InstanceAmounts;
  orderitemcheckliststate?: ChecklistStates;
}

export abstract class BadgesService {
  static readonly CACHED_REMOTEACTIONS = 'cachedRemoteActions';
  static readonly MULTIINSTANCE_AMOUNT = 'multiinstanceamount';
  static readonly JOBSECTIONINSTANCE_AMOUNT = 'jobsectioninstanceamount';
  static readonly ORDERITEMCHECKLIST_STATE = 'orderitemcheckliststate';
  /** The menu computes these two itself. */
  static readonly GEODATA_NOT_PRECISE_OR_MANUAL = 'geodatanotpreciseormanual';
  static readonly GEODATA_NOT_MANUAL = 'geodatanotmanual';

  abstract readonly badges$: BehaviorSubject<Badges>;
  /** Without a count the badge disappears. */
  abstract setCachedRemoteActionsBadge(count?: number): Promise<void>;
  abstract setMultiInstanceAmountBadge(amounts: InstanceAmounts): Promise<void>;
  abstract setJobSectionInstanceAmountBadge(amounts: InstanceAmounts): Promise<void>;
  abstract setOrderItemsChecklistStateBadge(states: ChecklistStates): Promise<void>;
  /** The key of a stop changes with its jobs: what was counted for it goes along, or to a stop that takes its place. */
  abstract followTourStops(before: readonly TourStop[], after: readonly TourStop[]): Promise<void>;
  /** Removes what belongs to objects that are not in the complete list given. */
  abstract clearBadgesFromNotAvailableTourStops(stops: readonly TourStop[]): Promise<void>;
  abstract clearBadgesFromNotAvailableServiceJobs(jobs: readonly Servicejob[]): Promise<void>;
}
