import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { PhoneSystemSettings } from './phone-system-settings';
import { WebSystemSettings } from './web-system-settings';

/** The pages of the device's own settings. */
@Injectable({
  providedIn: 'root',
  useFactory: () => (Capacitor.isNativePlatform() ? new PhoneSystemSettings() : new WebSystemSettings()),
})
export abstract class SystemSettings {
  /** A browser lets no page open its settings. */
  abstract readonly isAvailable: boolean;
  /** What the user allows this app. */
  abstract openApp(): Promise<void>;
  abstract openLocation(): Promise<void>;
  abstract openBluetooth(): Promise<void>;
  /** Where the phone shares its network. */
  abstract openTethering(): Promise<void>;
}
