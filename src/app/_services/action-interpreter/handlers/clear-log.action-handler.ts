/*
 * Empties the logs through the logging service; it ignores parameters and passes a failure on to
 * its caller.
 */
import { Injectable } from '@angular/core';
import { LoggingService } from '../../logging/logging.service';
import { ActionHandler } from '../action-handler';

@Injectable({ providedIn: 'root' })
export class ClearLogActionHandler implements ActionHandler {
  constructor(private readonly logger: LoggingService) {}

  async executeAction(): Promise<void> {
    await this.logger.clearLogs();
  }
}
