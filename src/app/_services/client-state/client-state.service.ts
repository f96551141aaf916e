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
 */
export abstract class ClientStateService {
  abstract readonly initializeStatus$: BehaviorSubject<InitializeStatus>;
  /** Absent until it has been read from the device. Always the same object, changed in place. */
  abstract readonly theState: BehaviorSubject<ClientState | undefined>;
  /** Reads the state from the device anew. Does not reject. */
  abstract initialize(): Promise<void>;
  /** False while a screen needs the user to stay. */
  abstract readonly tabBarEnabled$: BehaviorSubject<boolean>;
  abstract enableTabBar(): void;
  abstract disableTabBar(): void;
  /** The object with the id when that is of the given type, else the current object of this type. */
  abstract getKezObjectForForm(
    targetRef: string | undefined,
    id: KEZObjectId | undefined,
  ): KEZObject | undefined;

  /**
   * The changes that `work` makes are stored with the transaction, and taken back with it: for what the server learns
   * by a request of the same transaction.
   */
  abstract changeWithin(transaction: DbTarget, work: () => Promise<void>): Promise<void>;

  abstract startWorking(): Promise<void>;
  /** Suspends the current job. */
  abstract stopWorking(): Promise<void>;
  abstract startPause(): Promise<void>;
  /** Back to the current job, else to work; the same after waiting and after a work type. */
  abstract stopPause(): Promise<void>;
  abstract startWait(): Promise<void>;
  abstract stopWait(): Promise<void>;
  abstract startCustomWorkType(id: MaybeId): Promise<void>;
  abstract stopCustomWorkType(): Promise<void>;
  /** Starts the job that `setServicejobId` has made the current one. */
  abstract startServicejob(): Promise<void>;
  /** Suspends the current job unless it is finished. */
  abstract stopServicejob(finish?: boolean): Promise<void>;
  /** The first argument that is given is where the trip goes. */
  abstract startTravel(jobId: MaybeId, place?: PlaceRecord, branchId?: MaybeId): Promise<void>;
  abstract stopTravel(): Promise<void>;
  abstract startSteeringBreak(): Promise<void>;
  abstract endSteeringBreak(): Promise<void>;
  abstract startRestingBreak(): Promise<void>;
  abstract endRestingBreak(): Promise<void>;

  /** Without a type the user is at no place. */
  abstract updatePlace(placeType: PlaceType | undefined, otherText?: string): Promise<void>;
  /** Brings back the section in which the user last worked on the job. */
  abstract setServicejobId(id: MaybeId): Promise<void>;
  /** Where the user has looked at an object: the job on which they work is the current one again, or none. */
  abstract returnToJobAtWork(): Promise<void>;
  abstract setBranchId(id: MaybeId): Promise<void>;
  abstract setJobSectionId(id: MaybeId): Promise<void>;
  abstract setDeficiencyTicketId(id: MaybeId): Promise<void>;
  abstract setTourId(id: MaybeId): Promise<void>;
  abstract setTemporarySelectedTourId(id: MaybeId): Promise<void>;
  abstract setTourIdFromTemporarySelectedTourId(): Promise<void>;
  abstract setTourStopId(id: MaybeId): Promise<void>;
  abstract setStockRef(id: MaybeId): Promise<void>;
  abstract setDpFlag(flag: DpFlag | undefined): Promise<void>;
  abstract setIsPassenger(isPassenger: boolean): Promise<void>;
  abstract setLastUsedCarId(id: MaybeId): Promise<void>;
  abstract setLastUsedTrailerId(id: MaybeId): Promise<void>;
  abstract setCurrentDayIsHomeOffice(isHomeOfficeDay: boolean): Promise<void>;
  abstract setCurrentDayExternalStay(externalStay: boolean): Promise<void>;
  abstract setLastDayExternalStay(externalStay: boolean): Promise<void>;
  abstract setCurrentTeamLeader(empId: MaybeId): Promise<void>;
  abstract setCurrentTourBtripStop(tourStopId: MaybeId): Promise<void>;
  abstract addActiveTrackedTour(tourId: KEZObjectId): Promise<void>;
  abstract removeActiveTrackedTour(tourId: KEZObjectId): Promise<void>;
}
