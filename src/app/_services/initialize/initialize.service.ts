import { Inject, Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { LoggingService } from '../logging/logging.service';
import { InitializeAware, InitializeStatus } from './initialize-aware';

const NAME = 'InitializeService';

/** Folds the statuses of the data services into the one of the app: the least of them. */
@Injectable({ providedIn: 'root' })
export class InitializeService {
  readonly appStatus$ = new BehaviorSubject(InitializeStatus.NOT_INITIALIZED);
  /** By class name, in the order of the completion calls. */
  readonly serviceStatusMap: ReadonlyMap<string, BehaviorSubject<InitializeStatus>>;
  private latestPass: Promise<void> = Promise.resolve();

  constructor(
    private readonly logger: LoggingService,
    @Inject(InitializeAware) private readonly services: readonly InitializeAware[],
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
    const status = this.leastStatus();
    if (status === InitializeStatus.INITIALIZED) this.latestPass = this.complete();
    else this.appStatus$.next(status);
  }

  private leastStatus(): InitializeStatus {
    return Math.min(...[...this.serviceStatusMap.values()].map(({ value }) => value));
  }

  private async complete(): Promise<void> {
    for (const service of this.services)
      try {
        await service.initializeCompleted();
      } catch (error) {
        this.logger.error(NAME, '- failed to complete', service.serviceName, error);
      }
    // A service may have begun to reload in the meantime.
    this.appStatus$.next(this.leastStatus());
  }
}
