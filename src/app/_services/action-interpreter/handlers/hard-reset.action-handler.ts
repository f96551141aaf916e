/*
 * Passes the action on to the resetter and ends when the hard reset has ended, so a failure
 * reaches the caller.
 */
import { Injectable } from '@angular/core';
import { ResetterService } from '../../reset/resetter.service';
import { ActionHandler } from '../action-handler';

@Injectable({ providedIn: 'root' })
export class HardResetActionHandler implements ActionHandler {
  constructor(private readonly resetterService: ResetterService) {}

  async executeAction(): Promise<void> {
    await this.resetterService.hardreset();
  }
}
