import { Injectable } from '@angular/core';
import type { RemoteAction } from '../../_model/remote-action';
import { NOXUtils } from '../../_util/nox-utils';
import { LoggingService } from '../logging/logging.service';
import { RemoteActionDaoService } from './remote-action-dao.service';

/** Longer than the device looks for its position, unless it asks the user for something. */
const LONGEST_HOLD_MS = 15_000;

/**
 * Adds to queued actions what the device finds out late. Until then those whose order does not matter are held back: a
 * photo would else often lose the race against its position.
 */
@Injectable({ providedIn: 'root' })
export class LateData {
  private readonly holds = new Map<number, Promise<void>>();

  constructor(
    private readonly logger: LoggingService,
    private readonly outbox: RemoteActionDaoService,
  ) {}

  get heldBack(): number[] {
    return [...this.holds.keys()];
  }

  /** Ends when none of the present actions is held back any more. */
  async whenComplete(): Promise<void> {
    await Promise.all(this.holds.values());
  }

  /**
   * Ends when the action may be sent. Never fails.
   * @param id of its row
   */
  async complete(id: number, action: RemoteAction): Promise<void> {
    const work = this.addLateData(id, action);
    if (action.fifo) return work;
    const hold = NOXUtils.addTimeoutToPromise(work, LONGEST_HOLD_MS)
      .catch(() => undefined)
      .then(() => void this.holds.delete(id));
    this.holds.set(id, hold);
    return hold;
  }

  private async addLateData(id: number, { endpoint, lateData }: RemoteAction): Promise<void> {
    try {
      const members = (await lateData?.()) ?? {};
      if (Object.keys(members).length) await this.outbox.addToBody(id, members);
    } catch (error) {
      this.logger.warn('LateData', '- could not complete the queued action', endpoint, error);
    }
  }
}
