/*
 * Plugs the sync of pins into the flow of the partial sync base.
 */
import { Injectable } from '@angular/core';
import { PartialSyncActionHandler } from './partial-sync.action-handler';

@Injectable({ providedIn: 'root' })
export class SyncPinsActionHandler extends PartialSyncActionHandler {
  protected sync(): Promise<void> {
    return this.syncService.syncPins();
  }
}
