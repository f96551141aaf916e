/*
 * Starts the reset of the app and reports back at once.
 */
import { Injectable } from '@angular/core';
import { ResetterService } from '../../reset/resetter.service';
import { ActionHandler } from '../action-handler';

@Injectable({ providedIn: 'root' })
export class ResetActionHandler implements ActionHandler {
  constructor(private readonly resetterService: ResetterService) {}

  async executeAction(): Promise<void> {
    // The action resolves before the reset is through, so callers cannot wait for it here.
    void this.resetterService.reset();
  }
}
