import { numberList } from '../_util/functions/number-list';
import { TimeUtils } from '../_util/functions/time-utils';
import type { KEZObjectId } from './kez-object-id';
import { Place, PlaceRecord } from './place';

export enum SystemState {
  /** Leisure time. */
  NONE = 0,
  WORKSTARTED = 10,
  PAUSESTARTED = 11,
  WAITSTARTED = 12,
  /** Work of the type that the user picked. */
  CUSTOMWORKTYPE = 13,
  TRAVEL = 14,
  SERVICEJOBSTARTED = 15,
}

/** In which a current job is the one at work. */
const AT_JOB: ReadonlySet<SystemState> = new Set([
  SystemState.PAUSESTARTED,
  SystemState.WAITSTARTED,
  SystemState.CUSTOMWORKTYPE,
  SystemState.SERVICEJOBSTARTED,
]);

/** Exactly one member is set. */
export interface LastKnownPlace {
  sjobId?: KEZObjectId;
  branchId?: KEZObjectId;
  place?: Place;
}

/** Driver or passenger. */
export type DpFlag = 'dpd' | 'dpp';

/** Where the user stands in the working day. Stored as it is, under the names of its members. */
export class ClientState {
  private systemState = SystemState.NONE;
  /** When `systemState` changed last. */
  stateLastEdited = 0;
  birthTstamp = 0;
  /** When a change of the day was dealt with last: `stateLastEdited` stays until the user does something. */
  dayChangeHandledTstamp?: number;
  customWorkTypeId?: KEZObjectId;

  /** What the user is at now, or looks at in a menu. */
  serviceJobId?: KEZObjectId;
  /** The job on which the user works, whatever job they look at meanwhile. */
  jobAtWorkId?: KEZObjectId;
  /** Earlier versions stored none, also while the user worked on a job or had a break there. */
  private isJobAtWorkKnown = false;
  branchId?: KEZObjectId;
  /** The customer at whom the user is, whatever customer they look at meanwhile. */
  enteredBranchId?: KEZObjectId;
  /** Earlier versions stored none. */
  private isEnteredBranchKnown = false;
  jobSectionId?: KEZObjectId;
  deficiencyTicketId?: KEZObjectId;
  private _tourId?: KEZObjectId;
  /** The tour that the user picked and has not confirmed yet. */
  temporarySelectedTourId?: KEZObjectId;
  tourStopId?: KEZObjectId;
  /** The tour whose goods are in the vehicle. */
  stockRef?: KEZObjectId;
  place?: Place;

  /** Where a trip goes: one of the three. */
  targetServiceJobId?: KEZObjectId;
  targetBranchId?: KEZObjectId;
  targetPlace?: PlaceRecord;

  lastKnownPlace?: LastKnownPlace;
  /** A business trip runs: from leaving home or the workplace until the return there. */
  activeBtrip?: boolean;
  dpFlag?: DpFlag;
  isPassenger?: boolean;
  steeringBreakActive = false;
  restingBreakActive = false;
  lastUsedCarId?: KEZObjectId;
  lastUsedTrailerId?: KEZObjectId;

  currentDayIsHomeOfficeDay?: boolean;
  /** The user does not sleep at home after today. */
  currentDayExternalStay?: boolean;
  lastDayExternalStay?: boolean;
  currentTeamLeader?: KEZObjectId;
  /** The stop that the user has arrived at and not left yet. */
  currentTourBtripStop?: KEZObjectId;
  private activeTrackedToursStr?: string;

  constructor(record?: object) {
    Object.assign(this, record);
    if (!this.birthTstamp) this.birthTstamp = this.stateLastEdited = Date.now();
    this.systemState ??= SystemState.NONE;
    if (!this.isJobAtWorkKnown && AT_JOB.has(this.systemState)) this.jobAtWorkId ??= this.serviceJobId;
    this.isJobAtWorkKnown = true;
    if (!this.isEnteredBranchKnown && !this.tourStopId) this.enteredBranchId = this.branchId;
    this.isEnteredBranchKnown = true;
    this.place &&= new Place(this.place);
    if (this.lastKnownPlace?.place) this.lastKnownPlace = { place: new Place(this.lastKnownPlace.place) };
  }

  /** The tour picked last stands in while none is under way. */
  get tourId(): KEZObjectId | undefined {
    return this._tourId ?? this.temporarySelectedTourId;
  }

  set tourId(id: KEZObjectId | undefined) {
    this._tourId = id;
  }

  /** Where the user works, travels to and was last. */
  get jobsInUse(): KEZObjectId[] {
    const { serviceJobId, jobAtWorkId, targetServiceJobId, lastKnownPlace } = this;
    const ids = [serviceJobId, jobAtWorkId, targetServiceJobId, lastKnownPlace?.sjobId];
    return ids.filter((id) => id !== undefined);
  }

  /** Where the user works or, on a trip, travels to. */
  get jobAtHand(): KEZObjectId | undefined {
    return this.systemState === SystemState.TRAVEL ? this.targetServiceJobId : this.serviceJobId;
  }

  /** Server ids of the tours whose way is being recorded. */
  get activeTrackedTours(): ReadonlySet<number> {
    return new Set(numberList(this.activeTrackedToursStr));
  }

  set activeTrackedTours(tours: ReadonlySet<number>) {
    this.activeTrackedToursStr = [...tours].join(',');
  }

  getSystemState(): SystemState {
    return this.systemState;
  }

  setSystemState(state: SystemState): void {
    this.systemState = state;
    this.stateLastEdited = Date.now();
  }

  /** Also when the device's clock went back over midnight. */
  isEditedLastDay(): boolean {
    return !TimeUtils.isToday(this.stateLastEdited);
  }

  /** The current object of a type; null for a type that has none. */
  getKezIdForObjRef(objRef: string): KEZObjectId | null | undefined {
    switch (objRef) {
      case 'kez/Branch':
        return this.branchId;
      case 'kez/JobSection':
        return this.jobSectionId;
      case 'kez/ServiceJob':
        return this.serviceJobId;
      case 'kez/Tour':
        return this.tourId;
      case 'kez/TourStop':
        return this.tourStopId;
      case 'kez/DeficiencyTicket':
        return this.deficiencyTicketId;
      default:
        return null;
    }
  }
}
