import { Injectable } from '@angular/core';
import { ClientStateService } from '../../client-state/client-state.service';
import { InitializeService } from '../../initialize/initialize.service';
import { LoggingService } from '../../logging/logging.service';
import { ActionHandler } from '../action-handler';

@Injectable({ providedIn: 'root' })
export class ReinitActionHandler implements ActionHandler {
  constructor(
    private readonly logger: LoggingService,
    private readonly clientStateService: ClientStateService,
    private readonly initializeService: InitializeService,
  ) {}

  /** The app's status tells how it went. */
  async executeAction(): Promise<void> {
    try {
      // Some of the app's data services wait for it, though it is none of them.
      await this.clientStateService.initialize();
      await this.initializeService.reinititalizeApp();
    } catch (error) {
      this.logger.error('ReinitActionHandler', 'Could not reinit the app', error);
    }
  }
}
