/*
 * Runs the plugin's one watcher and gives each start a number of its own, by which a later removal
 * is matched to the watcher that is current.
 */
import { BackgroundGeolocation as Plugin } from '@capgo/background-geolocation';
import type {
  BackgroundGeolocation,
  BackgroundLocationCallback,
  BackgroundWatch,
} from './background-geolocation';

export class PhoneBackgroundGeolocation implements BackgroundGeolocation {
  private latestId = 0;

  async addWatcher(watch: BackgroundWatch, callback: BackgroundLocationCallback): Promise<string> {
    // Raised before the first wait, so a removal of the previous watcher that arrives meanwhile no
    // longer matches.
    const id = ++this.latestId;
    // The plugin refuses a second watcher, and keeps that of a page which was reloaded.
    await Plugin.stop();
    await Plugin.start(
      {
        backgroundTitle: watch.notificationTitle,
        backgroundMessage: watch.notificationMessage,
        requestPermissions: true,
        stale: false,
        distanceFilter: watch.distanceFilter,
      },
      (location, error) => callback(location && { ...location, time: location.time ?? Date.now() }, error),
    );
    return String(id);
  }

  async removeWatcher(id: string): Promise<void> {
    // After two starts the current id is '2': removing '1' does nothing and leaves the newer
    // watcher running.
    if (id === String(this.latestId)) await Plugin.stop();
  }
}
