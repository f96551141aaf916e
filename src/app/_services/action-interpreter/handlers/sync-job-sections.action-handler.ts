/*
 * Plugs the sync of job sections into the flow of the partial sync base.
 */
import { Injectable } from '@angular/core';
import { PartialSyncActionHandler } from './partial-sync.action-handler';

@Injectable({ providedIn: 'root' })
export class SyncJobSectionsActionHandler extends PartialSyncActionHandler {
  protected sync(): Promise<void> {
    return this.syncService.syncJobSections();
  }
}
