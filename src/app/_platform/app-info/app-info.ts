/*
 * Tells which version and build of the app is running, asking the system on a phone and the app's
 * own bundle in a browser.
 */
import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { PhoneAppInfo } from './phone-app-info';
import { WebAppInfo } from './web-app-info';

export interface AppIdentity {
  version: string;
  /** A higher one is newer. */
  build: string;
  packageName: string;
}

@Injectable({
  providedIn: 'root',
  useFactory: () => (Capacitor.isNativePlatform() ? new PhoneAppInfo() : new WebAppInfo()),
})
export abstract class AppInfo {
  abstract load(): Promise<AppIdentity>;
}
