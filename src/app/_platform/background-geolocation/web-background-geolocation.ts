/*
 * Follows the position with the browser's `watchPosition` and does the distance filtering itself,
 * between the browser's updates and the callback.
 */
import { distanceInMetres } from '../../_util/functions/distance-in-metres';
import type {
  BackgroundGeolocation,
  BackgroundLocation,
  BackgroundLocationCallback,
  BackgroundWatch,
} from './background-geolocation';

/** A browser tells positions for as long as the page is open, and leaves the distance to the page. */
export class WebBackgroundGeolocation implements BackgroundGeolocation {
  private watchId?: number;

  async addWatcher(
    { distanceFilter }: BackgroundWatch,
    callback: BackgroundLocationCallback,
  ): Promise<string> {
    this.stop();
    // Belongs to this watcher alone, so the first position after each start is passed on whatever
    // the distance.
    let last: BackgroundLocation | undefined;
    this.watchId = navigator.geolocation.watchPosition(
      ({ coords: { latitude, longitude, accuracy }, timestamp }) => {
        const location = { latitude, longitude, accuracy, time: timestamp };
        // Measures from the last position passed on, not the last one seen, so slow movement adds
        // up. With a filter of 50, a position 30 m away is dropped and a following one 60 m away
        // is reported.
        if (last && distanceInMetres(last, location) < distanceFilter) return;
        last = location;
        callback(location);
      },
      (error) => callback(undefined, error),
      { enableHighAccuracy: true, maximumAge: 0 },
    );
    return String(this.watchId);
  }

  async removeWatcher(id: string): Promise<void> {
    // An id from an earlier watcher no longer matches and leaves the current one alone.
    if (id === String(this.watchId)) this.stop();
  }

  private stop(): void {
    if (this.watchId !== undefined) navigator.geolocation.clearWatch(this.watchId);
    this.watchId = undefined;
  }
}
