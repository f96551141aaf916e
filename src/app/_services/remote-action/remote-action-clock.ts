import { Injectable } from '@angular/core';
import { Mutex } from 'async-mutex';
import { LoggingService } from '../logging/logging.service';
import { KeyValuePersistenceService } from '../persistence/key-value-persistence.service';

export const LAST_TIME_KEY = 'last_remote_action_time';

/**
 * The time that actions are keyed and ordered by. It never repeats and never goes back, also when the device's clock
 * is set back or the app restarts: the server would take the second action of a key for a repeat of the first.
 * Resets leave it alone for the same reason.
 */
@Injectable({ providedIn: 'root' })
export class RemoteActionClock {
  private readonly turns = new Mutex();
  private last?: number;

  constructor(
    private readonly logger: LoggingService,
    private readonly keyValues: KeyValuePersistenceService,
  ) {}

  /** Epoch milliseconds. Never fails; costs one small write. */
  next(): Promise<number> {
    return this.turns.runExclusive(async () => {
      this.last ??= await this.load();
      this.last = Math.max(Date.now(), this.last + 1);
      await this.keyValues.store(LAST_TIME_KEY, this.last).catch(this.logFailure);
      return this.last;
    });
  }

  private async load(): Promise<number> {
    const stored = await this.keyValues.load<unknown>(LAST_TIME_KEY).catch(this.logFailure);
    return typeof stored === 'number' ? stored : 0;
  }

  private readonly logFailure = (error: unknown): void =>
    this.logger.warn('RemoteActionClock', '- the last time could not be read or kept', error);
}
