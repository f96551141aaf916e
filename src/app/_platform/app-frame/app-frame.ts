import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { PhoneAppFrame } from './phone-app-frame';
import { WebAppFrame } from './web-app-frame';

/** What stands around the app's own screens. */
@Injectable({
  providedIn: 'root',
  useFactory: () => (Capacitor.isNativePlatform() ? new PhoneAppFrame() : new WebAppFrame()),
})
export abstract class AppFrame {
  /** Shows this text when the user ends the app by force. Only phones can. */
  abstract setTerminateNotice(title: string, message: string): Promise<void>;
  abstract hideSplash(): Promise<void>;
  /** Leaves the app without ending it. */
  abstract minimize(): Promise<void>;
}
