import { Injectable } from '@angular/core';
import { startOfToday } from 'date-fns';
import { BehaviorSubject } from 'rxjs';
import type { RemoteAction } from '../../_model/remote-action/remote-action';
import { LoggingService } from '../logging/logging.service';
import { RemoteActionDaoService } from './remote-action-dao.service';
import { TransmittedRemoteActionDaoService } from './transmitted-remote-action-dao.service';

/**
 * Changes the waiting and the sent actions on the device's storage and then in the published lists. A change
 * costs the same however many actions wait: the tables are read anew only where a list may be wrong.
 */
@Injectable({ providedIn: 'root' })
export class RemoteActionLists {
  readonly waiting$ = new BehaviorSubject<RemoteAction[] | undefined>(undefined);
  readonly sent$ = new BehaviorSubject<RemoteAction[] | undefined>(undefined);
  private changes = 0;
  private reading?: Promise<void>;

  constructor(
    private readonly logger: LoggingService,
    private readonly outbox: RemoteActionDaoService,
    private readonly sentLog: TransmittedRemoteActionDaoService,
  ) {}

  async add(action: RemoteAction): Promise<void> {
    const stored = await this.outbox.addRemoteAction(action);
    this.changeWaiting((waiting) => [...without(waiting, stored), stored]);
    void this.readAfterTransaction();
  }

  async remove(action: RemoteAction): Promise<void> {
    await this.outbox.removeRemoteAction(action);
    this.changeWaiting((waiting) => without(waiting, action));
  }

  async moveToSent(action: RemoteAction): Promise<void> {
    await this.sentLog.addRemoteAction(action);
    this.changeWaiting((waiting) => without(waiting, action));
    const today = startOfToday().getTime();
    const sent = (this.sent$.value ?? []).filter(({ executionTimestamp = 0 }) => executionTimestamp >= today);
    this.sent$.next([...sent, ...(await this.sentLog.getRemoteActions(sent.at(-1)?.id))]);
  }

  async clear(): Promise<void> {
    await this.outbox.clear();
    await this.sentLog.clear();
    await this.read();
  }

  /** Reads both lists from the tables. */
  read(): Promise<void> {
    this.changes++;
    return (this.reading ??= this.readNow());
  }

  private async readNow(): Promise<void> {
    try {
      let seen: number;
      do {
        seen = this.changes;
        const waiting = await this.outbox.getRemoteActions();
        const sent = await this.sentLog.getRemoteActions();
        // What changed meanwhile may be missing in them.
        if (seen === this.changes) {
          this.waiting$.next(waiting);
          this.sent$.next(sent);
        }
      } while (seen !== this.changes);
    } finally {
      this.reading = undefined;
    }
  }

  private changeWaiting(change: (waiting: RemoteAction[]) => RemoteAction[]): void {
    this.changes++;
    if (this.waiting$.value) this.waiting$.next(change(this.waiting$.value));
  }

  /** A screen that rolls its transaction back takes back the action that it queued. */
  private async readAfterTransaction(): Promise<void> {
    try {
      if (!this.waiting$.value || (await this.outbox.isInTransaction())) await this.read();
    } catch (error) {
      this.logger.error('RemoteActionLists', '- could not read the waiting actions', error);
    }
  }
}

/** Ids are given again, so an entry of the same id is a left-over too. */
function without(actions: RemoteAction[], { id }: RemoteAction): RemoteAction[] {
  return actions.filter((action) => action.id !== id);
}
