import { firstValueFrom, Subject } from 'rxjs';
import type {
  BatchAnswer,
  BatchResult,
  NOXBackgroundFetchPlugin,
} from '../../../../plugins/nox-background-fetch/src';
import { LoggingService } from '../logging/logging.service';

const NAME = 'BackgroundHandOff';

export interface Batches {
  /**
   * Gives whether anything was sent.
   * @param isLeaving the phone may stop the app afterwards
   */
  transmitBatch(isLeaving: boolean): Promise<boolean>;
  remaining(): number;
}

/** Transmits batch after batch while the platform grants time, so that the app may be in the background. */
export class BackgroundHandOff {
  private readonly ended$ = new Subject<{ failure?: { error: unknown } }>();

  constructor(
    private readonly logger: LoggingService,
    private readonly plugin: NOXBackgroundFetchPlugin,
    private readonly batches: Batches,
  ) {
    this.listen('ENTERBACKGROUND', (result) =>
      plugin.finishedEnterBackgroundRemoteActionBatchTransmission(result),
    );
    this.listen('BACKGROUNDEXECUTION', (result) =>
      plugin.finishedBackgroundProcessingRemoteActionBatchTransmission(result),
    );
  }

  /** Asks for a window. Ends, or fails, with the next hand-off that ends. */
  async triggerTransmission(): Promise<void> {
    const end = firstValueFrom(this.ended$);
    await this.plugin.triggerTransmission();
    const { failure } = await end;
    if (failure) throw failure.error;
  }

  private listen(
    event: 'ENTERBACKGROUND' | 'BACKGROUNDEXECUTION',
    finishedCall: (result: BatchResult) => Promise<BatchAnswer>,
  ): void {
    this.plugin
      .addListener(
        event,
        () => void this.transmitRemoteActionBatchFromBackground(finishedCall, event === 'ENTERBACKGROUND'),
      )
      .catch((error: unknown) => this.logger.error(NAME, '- no transmission windows', event, error));
  }

  private async transmitRemoteActionBatchFromBackground(
    finishedCall: (result: BatchResult) => Promise<BatchAnswer>,
    isLeaving: boolean,
  ): Promise<void> {
    try {
      let isExtended: boolean | undefined;
      do {
        const hasSent = await this.batches.transmitBatch(isLeaving);
        const answer = await finishedCall({ remainingRemoteActions: this.batches.remaining() });
        // Without progress the next batch would end like this one, and so on for ever.
        isExtended = !answer.finished && answer.furtherExecute && hasSent;
      } while (isExtended);
      this.ended$.next({});
    } catch (error) {
      this.logger.error(NAME, '- Error transmitting in the background', error);
      this.ended$.next({ failure: { error } });
    }
  }
}
