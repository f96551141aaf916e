import { isLocationError } from '../../location/location-error';
import type { DevicePosition, LocationService } from '../../location/location.service';
import type { LoggingService } from '../../logging/logging.service';
import type { RemoteActionBuilderServiceStep } from '../remote-action-builder-service-step';
import type { RemoteActionDataValue } from '../../../_model/remote-action-data-value';

/** Where the device is. Without a fix the request names only the source. */
export class GpsRemoteActionBuilderServiceStep implements RemoteActionBuilderServiceStep {
  private late: Promise<DevicePosition | undefined> | undefined;

  constructor(
    private readonly locationService: LocationService,
    private readonly logger: LoggingService,
  ) {}

  /** Rejects when the server demands a permission that the app does not have. */
  async getDataValues(): Promise<RemoteActionDataValue[]> {
    try {
      const position = await this.locationService.getCurrentLocation();
      this.late = position ? undefined : this.locationService.searchUnderWay;
      return this.describe(position);
    } catch (error) {
      if (isLocationError(error)) throw error;
      this.logger.error('GpsRemoteActionBuilderServiceStep', '- Cannot tell the position', error);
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
      { key: 'provider', value: this.locationService.providerName },
      { key: 'loctstamp', value: position && String(position.timestamp) },
    ];
  }
}
