import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { PhoneVibration } from './phone-vibration';
import { WebVibration } from './web-vibration';

@Injectable({
  providedIn: 'root',
  useFactory: () => (Capacitor.isNativePlatform() ? new PhoneVibration() : new WebVibration()),
})
export abstract class Vibration {
  /** Once, as long as is usual on the device. */
  abstract vibrate(): Promise<void>;
}
