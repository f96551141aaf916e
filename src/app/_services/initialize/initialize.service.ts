import { Inject, Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { LoggingService } from '../logging/logging.service';
import { DbPersistenceService } from '../persistence/db-persistence.service';
import { InitializeAware, InitializeStatus } from './initialize-aware';

const NAME = 'InitializeService';

/**
 * Folds the statuses of the data services into the one of the app: the least of them. When only the data of some services
 * cannot be read, the app starts without those.
 */
@Injectable({ providedIn: 'root' })
export class InitializeService {
  readonly appStatus$ = new BehaviorSubject(InitializeStatus.NOT_INITIALIZED);
  /** By class name, in the order of the completion calls. */
  readonly serviceStatusMap: ReadonlyMap<string, BehaviorSubject<InitializeStatus>>;
  private latestPass: Promise<void> = Promise.resolve();

  constructor(
    private readonly logger: LoggingService,
    @Inject(InitializeAware) private readonly services: readonly InitializeAware[],
    private readonly persistence: DbPersistenceService,
  ) {
    this.serviceStatusMap = new Map(
      services.map(({ serviceName, initializeStatus$ }) => [serviceName, initializeStatus$]),
    );
    // Only now: a service that was ready long ago must not make an app of one service ready.
    for (const status$ of this.serviceStatusMap.values())
      status$.subscribe(() => this.calculateNewAppStatus());
  }

  /** Loads the local data of every service anew. Ends when all are loaded and the app is told. */
  async reinititalizeApp(): Promise<void> {
    for (const service of this.services) {
      this.logger.log(NAME, '- reinit service', service.serviceName);
      try {
        await service.initialize();
      } catch (error) {
        this.logger.error(NAME, '- failed reinit service', service.serviceName, error);
      }
      // Its completion work needs the others' data: none may be reloading meanwhile.
      await this.latestPass;
    }
  }

  private calculateNewAppStatus(): void {
    const status = this.statusOfLoading();
    if (status === InitializeStatus.INITIALIZED) this.latestPass = this.complete();
    else this.appStatus$.next(status);
  }

  /** Of a service that has failed nothing more is to be waited for. */
  private statusOfLoading(): InitializeStatus {
    const statuses = [...this.serviceStatusMap.values()].map(({ value }) => value);
    return Math.min(
      InitializeStatus.INITIALIZED,
      ...statuses.filter((status) => status !== InitializeStatus.FAILED_INITIALIZE),
    );
  }

  private async complete(): Promise<void> {
    const failed = this.services.filter(
      ({ initializeStatus$ }) => initializeStatus$.value === InitializeStatus.FAILED_INITIALIZE,
    );
    if (failed.length && !(await this.isDatabaseOpen()))
      return this.appStatus$.next(InitializeStatus.FAILED_INITIALIZE);
    this.persistence.unreadableRecords += failed.length;
    for (const service of this.services)
      try {
        await service.initializeCompleted();
      } catch (error) {
        this.logger.error(NAME, '- failed to complete', service.serviceName, error);
      }
    // A service may have begun to reload in the meantime.
    this.appStatus$.next(this.statusOfLoading());
  }

  /** Without it nothing that the user enters could be kept. */
  private async isDatabaseOpen(): Promise<boolean> {
    try {
      await (await this.persistence.getKezDb()).open();
      return true;
    } catch {
      return false;
    }
  }
}
