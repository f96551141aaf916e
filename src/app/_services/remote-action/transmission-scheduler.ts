import { LoggingService } from '../logging/logging.service';

const NAME = 'TransmissionScheduler';

/** Milliseconds. */
export const TIMES = {
  SOON: 5_000,
  /** After a first failure; each further one doubles it. */
  RETRY: 15_000,
  MAX_INTERVAL: 3_600_000,
} as const;

export interface ScheduledTransmission {
  isRunning(): boolean;
  transmit(): Promise<void>;
  hasNetwork(): boolean;
}

/** One timer for the next transmission. */
export class TransmissionScheduler {
  private timer?: ReturnType<typeof setTimeout>;
  private isRetryPending = false;
  private retryMultiplier = 1;

  constructor(
    private readonly logger: LoggingService,
    private readonly transmission: ScheduledTransmission,
  ) {}

  /**
   * Takes the place of a pending retry, unless the network is missing, but never postpones an ordinary scan. Whoever
   * asks during a run is heard when it ends.
   */
  scanForRemoteActions(delay: number): void {
    const isPending = this.timer !== undefined;
    const isReplaced = this.isRetryPending && this.transmission.hasNetwork();
    if ((isPending && !isReplaced) || this.transmission.isRunning())
      this.logger.log(NAME, '- Timer already running');
    // A failure in no time would only make the pauses grow.
    else this.start(isPending ? Math.max(delay, TIMES.SOON) : delay);
  }

  /** After a failure. A pending scan is retry enough. */
  retry(): void {
    if (this.timer !== undefined) return;
    const delay = this.getRetryDelay();
    this.logger.log(NAME, '- Scheduling a retry after', delay);
    this.start(delay, true);
  }

  getRetryDelay(): number {
    const delay = Math.min(TIMES.RETRY * this.retryMultiplier, TIMES.MAX_INTERVAL);
    if (delay < TIMES.MAX_INTERVAL) this.retryMultiplier *= 2;
    return delay;
  }

  resetRetryDelay(): void {
    this.retryMultiplier = 1;
  }

  cancel(): void {
    clearTimeout(this.timer);
    this.timer = undefined;
  }

  private start(delay: number, isRetry = false): void {
    this.cancel();
    this.isRetryPending = isRetry;
    this.timer = setTimeout(() => void this.scan(), delay);
    this.logger.log(NAME, '- Subscribed to new timer with delay', delay);
  }

  private async scan(): Promise<void> {
    this.timer = undefined;
    if (this.transmission.isRunning())
      return this.logger.log(
        NAME,
        "- Couldn't trigger Background Transmission as a transmission is already in Progress",
      );
    this.logger.log(NAME, '- Beginn scanning for remote actions to process');
    try {
      await this.transmission.transmit();
      this.logger.log(NAME, '- Finished scanning for remote actions to process');
    } catch (error) {
      this.logger.error(NAME, '- Error scanning remote actions', error);
      this.retry();
    }
  }
}
