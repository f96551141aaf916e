import { BehaviorSubject } from 'rxjs';
import type { ClientState, DpFlag } from '../../_model/client-state';
import type { KEZObject } from '../../_model/kez-object';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { PlaceRecord, PlaceType } from '../../_model/place';
import type { InitializeStatus } from '../initialize/initialize-aware';
import type { DbTarget } from '../persistence/db-target';

type MaybeId = KEZObjectId | undefined;

/**
 * Knows where the user stands in the working day. Nothing is checked: menus decide which step is offered when.
 *
 * A change is in `theState` at once, also for who does not wait; it is on the device's storage when the operation ends.
 * One `within` a transaction is stored with it and taken back with it: for what the server learns by a request of the same
 * transaction.
 */
export abstract class ClientStateService {
  abstract readonly initializeStatus$: BehaviorSubject<InitializeStatus>;
  /** Absent until it has been read from the device. Always the same object, changed in place. */
  abstract readonly theState: BehaviorSubject<ClientState | undefined>;
  /** Reads the state from the device anew. Does not reject. */
  abstract initialize(): Promise<void>;
  /**
   * The job on which the user works, whatever they look at. None where each action names its object: there the end of a break
   * leaves one behind in the state that nothing clears.
   */
  abstract get jobAtWorkId(): MaybeId;
  /** False while a screen needs the user to stay. */
  abstract readonly tabBarEnabled$: BehaviorSubject<boolean>;
  abstract enableTabBar(): void;
  abstract disableTabBar(): void;
  /** The object with the id when that is of the given type, else the current object of this type. */
  abstract getKezObjectForForm(
    targetRef: string | undefined,
    id: KEZObjectId | undefined,
  ): KEZObject | undefined;

  abstract startWorking(within?: DbTarget): Promise<void>;
  /** Suspends the current job. */
  abstract stopWorking(within?: DbTarget): Promise<void>;
  abstract startPause(within?: DbTarget): Promise<void>;
  /** Back to the current job, else to work; the same after waiting and after a work type. */
  abstract stopPause(within?: DbTarget): Promise<void>;
  abstract startWait(within?: DbTarget): Promise<void>;
  abstract stopWait(within?: DbTarget): Promise<void>;
  abstract startCustomWorkType(id: MaybeId, within?: DbTarget): Promise<void>;
  abstract stopCustomWorkType(within?: DbTarget): Promise<void>;
  /** Starts the job that `setServicejobId` has made the current one. */
  abstract startServicejob(within?: DbTarget): Promise<void>;
  /** Suspends the current job unless it is finished. */
  abstract stopServicejob(finish?: boolean, within?: DbTarget): Promise<void>;
  /** The first argument that is given is where the trip goes. */
  abstract startTravel(
    jobId: MaybeId,
    place?: PlaceRecord,
    branchId?: MaybeId,
    within?: DbTarget,
  ): Promise<void>;
  abstract stopTravel(within?: DbTarget): Promise<void>;
  abstract startSteeringBreak(within?: DbTarget): Promise<void>;
  abstract endSteeringBreak(within?: DbTarget): Promise<void>;
  abstract startRestingBreak(within?: DbTarget): Promise<void>;
  abstract endRestingBreak(within?: DbTarget): Promise<void>;

  /** Without a type the user is at no place. */
  abstract updatePlace(
    placeType: PlaceType | undefined,
    otherText?: string,
    within?: DbTarget,
  ): Promise<void>;
  /** Brings back the section in which the user last worked on the job. */
  abstract setServicejobId(id: MaybeId, within?: DbTarget): Promise<void>;
  /** Where the user has looked at an object: the job on which they work is the current one again, or none. */
  abstract returnToJobAtWork(): Promise<void>;
  /** Looks at a customer. */
  abstract setBranchId(id: MaybeId): Promise<void>;
  /** The user is at that customer from now on. */
  abstract enterBranch(id: KEZObjectId, within?: DbTarget): Promise<void>;
  /** Like `returnToJobAtWork`, for customers. */
  abstract returnToEnteredBranch(): Promise<void>;
  abstract setJobSectionId(id: MaybeId, within?: DbTarget): Promise<void>;
  abstract setDeficiencyTicketId(id: MaybeId): Promise<void>;
  abstract setTourId(id: MaybeId, within?: DbTarget): Promise<void>;
  abstract setTemporarySelectedTourId(id: MaybeId): Promise<void>;
  abstract setTourIdFromTemporarySelectedTourId(): Promise<void>;
  abstract setTourStopId(id: MaybeId): Promise<void>;
  abstract setStockRef(id: MaybeId, within?: DbTarget): Promise<void>;
  abstract setDpFlag(flag: DpFlag | undefined, within?: DbTarget): Promise<void>;
  abstract setIsPassenger(isPassenger: boolean, within?: DbTarget): Promise<void>;
  abstract setLastUsedCarId(id: MaybeId, within?: DbTarget): Promise<void>;
  abstract setLastUsedTrailerId(id: MaybeId, within?: DbTarget): Promise<void>;
  abstract setCurrentDayIsHomeOffice(isHomeOfficeDay: boolean, within?: DbTarget): Promise<void>;
  abstract setCurrentDayExternalStay(externalStay: boolean, within?: DbTarget): Promise<void>;
  abstract setLastDayExternalStay(externalStay: boolean, within?: DbTarget): Promise<void>;
  abstract setCurrentTeamLeader(empId: MaybeId): Promise<void>;
  abstract setCurrentTourBtripStop(tourStopId: MaybeId, within?: DbTarget): Promise<void>;
  abstract addActiveTrackedTour(tourId: KEZObjectId, within?: DbTarget): Promise<void>;
  abstract removeActiveTrackedTour(tourId: KEZObjectId, within?: DbTarget): Promise<void>;
}
