import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { PhoneBackgroundGeolocation } from './phone-background-geolocation';
import { WebBackgroundGeolocation } from './web-background-geolocation';

export interface BackgroundLocation {
  latitude: number;
  longitude: number;
  /** Metres. */
  accuracy: number;
  /** Of the fix, in epoch milliseconds. */
  time: number;
}

export interface BackgroundWatch {
  /** A phone tells its user with this notification that the app follows them. */
  notificationTitle: string;
  notificationMessage: string;
  /** Metres that the device must move before the next update. */
  distanceFilter: number;
}

/** Either a location or an error. */
export type BackgroundLocationCallback = (location?: BackgroundLocation, error?: unknown) => void;

/** Positions also while the app is in the background. There is one watcher: a new one ends the one before. */
@Injectable({
  providedIn: 'root',
  useFactory: () =>
    Capacitor.isNativePlatform() ? new PhoneBackgroundGeolocation() : new WebBackgroundGeolocation(),
})
export abstract class BackgroundGeolocation {
  /** Asks for the permission when the app lacks it. Gives the id of the watcher. */
  abstract addWatcher(watch: BackgroundWatch, callback: BackgroundLocationCallback): Promise<string>;
  abstract removeWatcher(id: string): Promise<void>;
}
