import { Injectable } from '@angular/core';
import { startOfToday } from 'date-fns';
import { BehaviorSubject } from 'rxjs';
import type { RemoteAction } from '../../_model/remote-action';
import { sharedNextRun } from '../../_util/functions/shared-next-run';
import { LoggingService } from '../logging/logging.service';
import type { DbTarget } from '../persistence/db-target';
import { RemoteActionDaoService } from './remote-action-dao.service';
import { TransmittedRemoteActionDaoService } from './transmitted-remote-action-dao.service';

type Change = (actions: RemoteAction[]) => RemoteAction[];

/** A list of a table, published. What changes while the table is being read is repeated on the result. */
class PublishedList {
  readonly list$ = new BehaviorSubject<RemoteAction[] | undefined>(undefined);
  private missedByRead?: Change[];

  /** `change` must lead to the same list where the table had it already. */
  change(change: Change): void {
    this.missedByRead?.push(change);
    if (this.list$.value) this.list$.next(change(this.list$.value));
  }

  async read(load: () => Promise<RemoteAction[]>): Promise<void> {
    const missed: Change[] = (this.missedByRead = []);
    try {
      const actions = await load();
      this.list$.next(missed.reduce((list, change) => change(list), actions));
    } finally {
      this.missedByRead = undefined;
    }
  }
}

/**
 * Changes the waiting and the sent actions on the device's storage and then in the published lists. A change
 * costs the same however many actions wait: the tables are read anew only where a list may be wrong.
 */
@Injectable({ providedIn: 'root' })
export class RemoteActionLists {
  private readonly waiting = new PublishedList();
  private readonly sent = new PublishedList();
  readonly waiting$ = this.waiting.list$;
  readonly sent$ = this.sent.list$;

  /** Reads both lists from the tables. */
  readonly read = sharedNextRun(async () => {
    await this.waiting.read(() => this.outbox.getRemoteActions());
    await this.sent.read(() => this.sentLog.getRemoteActions());
  });

  constructor(
    private readonly logger: LoggingService,
    private readonly outbox: RemoteActionDaoService,
    private readonly sentLog: TransmittedRemoteActionDaoService,
  ) {}

  /** Gives the id of its row. */
  async add(action: RemoteAction, within?: DbTarget): Promise<number> {
    const stored = await this.outbox.addRemoteAction(action, within);
    if (within) within.afterCommit(() => this.showAdded(stored));
    else this.showAdded(stored);
    return stored.id ?? 0;
  }

  async remove(action: RemoteAction): Promise<void> {
    await this.outbox.removeRemoteAction(action);
    this.waiting.change((waiting) => without(waiting, [action]));
  }

  async moveToSent(action: RemoteAction): Promise<void> {
    await this.sentLog.addRemoteAction(action);
    this.waiting.change((waiting) => without(waiting, [action]));
    const added = await this.sentLog.getRemoteActions(this.sent$.value?.at(-1)?.id);
    const today = startOfToday().getTime();
    this.sent.change((sent) => [
      ...without(sent, added).filter(({ executionTimestamp = 0 }) => executionTimestamp >= today),
      ...added,
    ]);
  }

  async clear(): Promise<void> {
    await this.outbox.clear();
    await this.sentLog.clear();
    await this.read();
  }

  private showAdded(stored: RemoteAction): void {
    this.waiting.change((waiting) => [...without(waiting, [stored]), stored]);
    if (!this.waiting$.value)
      this.read().catch((error: unknown) =>
        this.logger.error('RemoteActionLists', '- could not read the waiting actions', error),
      );
  }
}

function without(actions: RemoteAction[], removed: readonly RemoteAction[]): RemoteAction[] {
  const ids = new Set(removed.map(({ id }) => id));
  return actions.filter(({ id }) => !ids.has(id));
}
