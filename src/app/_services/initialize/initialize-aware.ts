import { BehaviorSubject } from 'rxjs';

/** Ordered: the status of the app is the least status of its services. */
export enum InitializeStatus {
  FAILED_INITIALIZE = -1,
  NOT_INITIALIZED = 0,
  INITIALIZING = 10,
  INITIALIZED = 20,
}

/** Start-up duty of a data service; also the token of the ordered list of all services that have it. */
export abstract class InitializeAware {
  /** The class name as a literal: it keys the start-up screen's labels, and minifying renames classes. */
  abstract readonly serviceName: string;
  abstract readonly initializeStatus$: BehaviorSubject<InitializeStatus>;
  /** Loads the local data. Reports a failure through the status and does not reject. */
  abstract initialize(): Promise<void>;
  /** Work that needs the local data of the other services. */
  abstract initializeCompleted(): Promise<void>;
}
