import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import type { Observable } from 'rxjs';
import { PhonePushMessaging } from './phone-push-messaging';
import { WebPushMessaging } from './web-push-messaging';

export interface ReceivedMessage {
  id: string;
  title?: string;
  body?: string;
  badge?: number;
  /** What the server sent along, as it came. */
  data: unknown;
}

/** Messages that the server sends through the maker of the phone. */
@Injectable({
  providedIn: 'root',
  useFactory: () => (Capacitor.isNativePlatform() ? new PhonePushMessaging() : new WebPushMessaging()),
})
export abstract class PushMessaging {
  abstract readonly isAvailable: boolean;
  abstract readonly messages$: Observable<ReceivedMessage>;
  /** Taps on messages that the system showed by itself. */
  abstract readonly taps$: Observable<{ actionId: string; inputValue?: string }>;
  /** Whether the user lets messages through. Asks them when they have not decided yet. */
  abstract askForPermission(): Promise<boolean>;
  /** Gives the address of this device, a secret. May take as long as there is no network. */
  abstract register(): Promise<string>;
}
