import { Injectable } from '@angular/core';
import { LoggingService } from '../logging/logging.service';
import type { GenericRemoteActionBuilder } from './generic-remote-action-builder';

const NAME = 'RemoteActionBuilderService';

/** Hands a builder to the wizard, which is opened next. */
@Injectable({ providedIn: 'root' })
export class RemoteActionBuilderService {
  private builder: GenericRemoteActionBuilder | undefined;
  private isShown = false;

  constructor(private readonly logger: LoggingService) {}

  newBuild(builder: GenericRemoteActionBuilder): void {
    this.logger.log(NAME, 'Start to build a new remote action');
    this.builder = builder;
    this.isShown = false;
  }

  /** Once for each: a browser that comes back to the wizard's address would let the user send the same again. */
  mayShow(): boolean {
    const mayShow = !!this.builder && !this.isShown;
    this.isShown = true;
    return mayShow;
  }

  getRemoteActionBuilder(): GenericRemoteActionBuilder | undefined {
    this.logger.log(NAME, 'Accessed Remote Action Builder');
    return this.builder;
  }
}
