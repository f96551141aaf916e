import { BehaviorSubject } from 'rxjs';
import { LoggingService } from '../logging/logging.service';
import { InitializeAware, InitializeStatus } from './initialize-aware';

/** Base of every service that loads its data from the device as soon as it exists. */
export abstract class LocalDataService implements InitializeAware {
  abstract readonly serviceName: string;
  readonly initializeStatus$ = new BehaviorSubject(InitializeStatus.NOT_INITIALIZED);

  constructor(protected readonly logger: LoggingService) {
    // Later than this constructor, which runs before the fields of the derived class are set.
    queueMicrotask(() => void this.initialize());
  }

  async initialize(): Promise<void> {
    this.initializeStatus$.next(InitializeStatus.INITIALIZING);
    try {
      await this.loadLocalData();
      this.initializeStatus$.next(InitializeStatus.INITIALIZED);
    } catch (error) {
      this.logger.error(this.serviceName, 'Error loading local data: ', error);
      this.initializeStatus$.next(InitializeStatus.FAILED_INITIALIZE);
    }
  }

  async initializeCompleted(): Promise<void> {
    return;
  }

  /** Reads what is stored on the device and publishes it. */
  protected abstract loadLocalData(): Promise<void>;
}
