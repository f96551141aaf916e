import { Injectable } from '@angular/core';
import type { RemoteAction } from '../../_model/remote-action';
import { NOXUtils } from '../../_util/nox-utils';
import { LoggingService } from '../logging/logging.service';
import { RemoteActionDaoService } from './remote-action-dao.service';

/** Longer than the device looks for its position, unless it asks the user for something. */
const LONGEST_HOLD_MS = 15_000;

/**
 * Adds to queued actions what the device finds out late. Until then they are held back: they would else often lose the
 * race against their position.
 */
@Injectable({ providedIn: 'root' })
export class LateData {
  private readonly holds = new Map<number, Promise<void>>();
  /** Those held back whose order matters. They wait for nothing while somebody waits for them. */
  private readonly reports = new Set<number>();
  /** How many wait for the reports. */
  private hurries = 0;

  constructor(
    private readonly logger: LoggingService,
    private readonly outbox: RemoteActionDaoService,
  ) {}

  /** Without the reports. */
  get heldBack(): number[] {
    return [...this.holds.keys()];
  }

  isHeldBackReport(id: number): boolean {
    return this.reports.has(id);
  }

  /** Holds the present reports back no longer. */
  releaseReports(): void {
    this.reports.clear();
  }

  /** Holds no report back until `transmission` ends, also none that is queued meanwhile. */
  async hurry<T>(transmission: () => Promise<T>): Promise<T> {
    this.releaseReports();
    this.hurries++;
    try {
      return await transmission();
    } finally {
      this.hurries--;
    }
  }

  /** Ends when none of the present actions but reports is held back any more. */
  async whenComplete(): Promise<void> {
    await Promise.all(this.holds.values());
  }

  /**
   * Ends when the action may be sent. Never fails.
   * @param id of its row
   */
  async complete(id: number, action: RemoteAction): Promise<void> {
    const hold = NOXUtils.addTimeoutToPromise(this.addLateData(id, action), LONGEST_HOLD_MS)
      .catch(() => undefined)
      .then(() => void (this.holds.delete(id) || this.reports.delete(id)));
    if (!action.fifo) this.holds.set(id, hold);
    else if (!this.hurries) this.reports.add(id);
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
