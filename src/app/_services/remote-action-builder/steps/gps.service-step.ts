import { isLocationError } from '../../location/location-error';
import type { DevicePosition } from '../../location/location.service';
import type { RemoteActionBuilderContext } from '../remote-action-builder-context';
import type { RemoteActionBuilderServiceStep } from '../remote-action-builder-service-step';
import type { RemoteActionDataValue } from '../../../_model/remote-action-data-value';

/** Where the device is. Without a fix the request names only the source. */
export class GpsRemoteActionBuilderServiceStep implements RemoteActionBuilderServiceStep {
  private late: Promise<DevicePosition | undefined> | undefined;

  constructor(private readonly context: Pick<RemoteActionBuilderContext, 'locationService' | 'logger'>) {}

  /** Rejects when the server demands a permission that the app does not have. */
  async getDataValues(): Promise<RemoteActionDataValue[]> {
    try {
      const position = await this.context.locationService.getCurrentLocation();
      this.late = position ? undefined : this.context.locationService.searchUnderWay;
      return this.describe(position);
    } catch (error) {
      if (isLocationError(error)) throw error;
      this.context.logger.error('GpsRemoteActionBuilderServiceStep', '- Cannot tell the position', error);
      return [];
    }
  }

  async getLateDataValues(): Promise<RemoteActionDataValue[]> {
    const position = await this.late;
    return position ? this.describe(position) : [];
  }

  private describe(position: DevicePosition | undefined): RemoteActionDataValue[] {
    return [
      { key: 'latitude', value: position && String(position.latitude) },
      { key: 'longitude', value: position && String(position.longitude) },
      { key: 'accuracy', value: position && String(position.accuracy) },
      { key: 'provider', value: this.context.locationService.providerName },
      { key: 'loctstamp', value: position && String(position.timestamp) },
    ];
  }
}
