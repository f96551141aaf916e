/*
 * Takes the place of the phone's settings in a browser: isAvailable is false, and whatever is
 * opened all the same rejects with one common error.
 */
import type { SystemSettings } from './system-settings';

export class WebSystemSettings implements SystemSettings {
  readonly isAvailable = false;

  openApp(): Promise<void> {
    return this.refuse();
  }

  openLocation(): Promise<void> {
    return this.refuse();
  }

  openBluetooth(): Promise<void> {
    return this.refuse();
  }

  openTethering(): Promise<void> {
    return this.refuse();
  }

  /**
   * Async, so that the throw reaches callers as a rejected promise and not as an exception out of
   * the call itself.
   */
  private async refuse(): Promise<void> {
    throw new Error('Open the settings of the browser yourself: a page cannot');
  }
}
