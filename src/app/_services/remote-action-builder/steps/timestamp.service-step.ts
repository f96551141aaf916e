import type { RemoteActionBuilderServiceStep } from '../remote-action-builder-service-step';
import type { RemoteActionDataValue } from '../../../_model/remote-action-data-value';

export class TimestampRemoteActionBuilderServiceStep implements RemoteActionBuilderServiceStep {
  async getDataValues(): Promise<RemoteActionDataValue[]> {
    return [
      { key: 'ts', value: Date.now() },
      // Replaced by the time of sending.
      { key: 'curTs', value: Date.now() },
    ];
  }
}
