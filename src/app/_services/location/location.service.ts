import type { BackgroundLocationCallback } from '../../_platform/background-geolocation/background-geolocation';
import type { PositionCallback } from '../../_platform/geolocation/geolocation';

export interface DevicePosition {
  /** Degrees. */
  latitude: number;
  longitude: number;
  /** Metres, like the following. */
  accuracy: number;
  altitude: number | undefined;
  altitude_accuracy: number | undefined;
  /** Of the fix, in epoch milliseconds. */
  timestamp: number;
}

/**
 * Where the device is. What starts here fails only with a `LocationError`, when the server demands a permission
 * that the app does not get.
 */
export abstract class LocationService {
  /** Names the source of a position to the server. */
  abstract readonly providerName: string;
  /** Nothing when there is no fix in time. */
  abstract getCurrentLocation(): Promise<DevicePosition | undefined>;
  /** The search that `getCurrentLocation` has just not waited for, if any. */
  abstract readonly searchUnderWay: Promise<DevicePosition | undefined> | undefined;
  /**
   * For a screen that will soon need the position: `getCurrentLocation` then mostly answers at once. The returned
   * function ends it; a search under way still comes to its end.
   */
  abstract lookAhead(): () => void;
  /** While the app is in front. Gives the handle that ends the watch. */
  abstract startWatchingPosition(callback: PositionCallback): Promise<string>;
  abstract stopWatchingPosition(handle: string | undefined): Promise<void>;
  /** Also while the app is in the background. Gives the handle that ends the watcher. */
  abstract startBackgroundWatchingPosition(callback: BackgroundLocationCallback): Promise<string>;
  /** Does not wait for the device. */
  abstract stopBackgroundWatchingPosition(handle: string | undefined): Promise<void>;
}
