import { WebPlugin } from '@capacitor/core';
import type { BatchAnswer, BatchResult, NOXBackgroundFetchPlugin } from './definitions';

/** A browser grants no windows and needs none: every transmission may start at once and go on to its end. */
export class NOXBackgroundFetchWeb extends WebPlugin implements NOXBackgroundFetchPlugin {
  async triggerTransmission(): Promise<void> {
    this.notifyListeners('BACKGROUNDEXECUTION', {});
  }

  async finishedEnterBackgroundRemoteActionBatchTransmission(result: BatchResult): Promise<BatchAnswer> {
    return answer(result);
  }

  async finishedBackgroundProcessingRemoteActionBatchTransmission(result: BatchResult): Promise<BatchAnswer> {
    return answer(result);
  }
}

function answer({ remainingRemoteActions }: BatchResult): BatchAnswer {
  return remainingRemoteActions === 0 ? { finished: true } : { finished: false, furtherExecute: true };
}
