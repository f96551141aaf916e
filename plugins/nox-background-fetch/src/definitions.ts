export interface BatchResult {
  /** Actions that still wait. */
  remainingRemoteActions: number;
}

/** What the native side grants after a batch. */
export interface BatchAnswer {
  finished: boolean;
  /** Time for another batch; only told while not finished. */
  furtherExecute?: boolean;
}

/**
 * - "ENTERBACKGROUND": the app went to the background and may work for about 30 seconds.
 * - "BACKGROUNDEXECUTION": a window for background work is open; also the answer to every `triggerTransmission`.
 */
export type BackgroundFetchEvent = 'ENTERBACKGROUND' | 'BACKGROUNDEXECUTION';

export interface NOXBackgroundFetchPlugin {
  /** Opens a window in which the operating system lets the app transmit, and emits "BACKGROUNDEXECUTION". */
  triggerTransmission(): Promise<void>;
  /** Ends or extends the window of "ENTERBACKGROUND". */
  finishedEnterBackgroundRemoteActionBatchTransmission(result: BatchResult): Promise<BatchAnswer>;
  /** Ends or extends the window of "BACKGROUNDEXECUTION". */
  finishedBackgroundProcessingRemoteActionBatchTransmission(result: BatchResult): Promise<BatchAnswer>;
  addListener(event: BackgroundFetchEvent, handler: () => void): Promise<{ remove(): Promise<void> }>;
}
