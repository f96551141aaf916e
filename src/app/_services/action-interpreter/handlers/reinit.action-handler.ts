import { Injectable } from '@angular/core';
import { errorSummary } from '../../error-handler/error-details';
import { InitializeService } from '../../initialize/initialize.service';
import { LoggingService } from '../../logging/logging.service';
import { ActionHandler } from '../action-handler';

@Injectable({ providedIn: 'root' })
export class ReinitActionHandler implements ActionHandler {
  readonly name = 'reinit';

  constructor(
    private readonly logger: LoggingService,
    private readonly initializeService: InitializeService,
  ) {}

  /** The app's status tells how it went. */
  async executeAction(): Promise<void> {
    try {
      await this.initializeService.reinititalizeApp();
    } catch (error) {
      this.logger.error('ReinitActionHandler', 'Could not reinit the app', errorSummary(error));
    }
  }
}
