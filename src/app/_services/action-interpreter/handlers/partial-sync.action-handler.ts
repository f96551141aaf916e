import { Injectable } from '@angular/core';
import { SyncService } from '../../sync/sync.service';
import { ActionHandler } from '../action-handler';

/** Base of the actions that refresh one area. Nobody waits for them: the synchronisation itself tells of a failure. */
@Injectable()
export abstract class PartialSyncActionHandler implements ActionHandler {
  constructor(protected readonly syncService: SyncService) {}

  async executeAction(): Promise<void> {
    void this.sync();
  }

  protected abstract sync(): Promise<void>;
}
