import { TestBed } from '@angular/core/testing';
import { BehaviorSubject } from 'rxjs';
import type { RemoteAction } from '../app/_model/remote-action';
import type { DbTarget } from '../app/_services/persistence/db-target';
import { RemoteActionDbDaoService } from '../app/_services/remote-action/remote-action-db-dao.service';

/** Stores requests as the real outbox does, and sends none but those that cannot wait. */
export class StoredOutbox {
  readonly remoteActions$ = new BehaviorSubject([]);
  /** So many more requests fit on the device. */
  room = Infinity;
  readonly sentAtOnce: RemoteAction[] = [];

  async sendRemoteAction(action: RemoteAction, within?: DbTarget): Promise<unknown> {
    if (this.room-- <= 0) throw new Error('disk full');
    if (!action.cachable) return void this.sentAtOnce.push(action);
    return TestBed.inject(RemoteActionDbDaoService).addRemoteAction(action, within);
  }
}
