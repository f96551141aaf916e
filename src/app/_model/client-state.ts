import type { KEZObjectId } from './kez-object-id';

export enum SystemState {
  NONE = 0,
  WORKSTARTED = 10,
  PAUSESTARTED = 11,
  WAITSTARTED = 12,
  CUSTOMWORKTYPE = 13,
  TRAVEL = 14,
  SERVICEJOBSTARTED = 15,
}

/** Where the user stands in the working day. Stored as it is, under the names of its members. */
export class ClientState {
  private systemState?: SystemState;
  /** What the user is at now. */
  serviceJobId?: KEZObjectId;
  branchId?: KEZObjectId;
  private _tourId?: KEZObjectId;
  /** The tour that the user picked and has not confirmed yet. */
  temporarySelectedTourId?: KEZObjectId;

  constructor(record?: object) {
    Object.assign(this, record);
  }

  /** The tour picked last stands in while none is under way. */
  get tourId(): KEZObjectId | undefined {
    return this._tourId ?? this.temporarySelectedTourId;
  }

  getSystemState(): SystemState {
    return this.systemState ?? SystemState.NONE;
  }
}
