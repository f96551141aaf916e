/*
 * Runs the full sync and waits for it; the action's parameters decide whether it is silent, and a
 * failure reaches the caller.
 */
import { Injectable } from '@angular/core';
import { SyncService } from '../../sync/sync.service';
import { ActionHandler, ActionParams, isSilent } from '../action-handler';

@Injectable({ providedIn: 'root' })
export class SyncActionHandler implements ActionHandler {
  constructor(private readonly syncService: SyncService) {}

  async executeAction(params: ActionParams): Promise<void> {
    await this.syncService.sync(isSilent(params));
  }
}
