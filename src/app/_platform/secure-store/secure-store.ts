import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { PhoneSecureStore } from './phone-secure-store';
import { WebSecureStore } from './web-secure-store';

/** A lasting map from text to text for secrets, which never lie in the clear. */
@Injectable({
  providedIn: 'root',
  useFactory: () => (Capacitor.isNativePlatform() ? new PhoneSecureStore() : new WebSecureStore()),
})
export abstract class SecureStore {
  /** @throws `UndecryptableError`, or another failure when the same secret may be readable later */
  abstract get(key: string): Promise<string | null>;
  abstract set(key: string, value: string): Promise<void>;
  abstract remove(key: string): Promise<void>;
}
