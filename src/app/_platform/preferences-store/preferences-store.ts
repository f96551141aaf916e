import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { PhonePreferencesStore } from './phone-preferences-store';
import { WebPreferencesStore } from './web-preferences-store';

/** A lasting map from text to text. */
@Injectable({
  providedIn: 'root',
  useFactory: () => (Capacitor.isNativePlatform() ? new PhonePreferencesStore() : new WebPreferencesStore()),
})
export abstract class PreferencesStore {
  abstract get(key: string): Promise<string | null>;
  abstract set(key: string, value: string): Promise<void>;
  abstract remove(key: string): Promise<void>;
  abstract clear(): Promise<void>;
  abstract keys(): Promise<string[]>;
  /** Takes over what an earlier format of the store holds; gives the keys taken over. */
  abstract migrate(): Promise<string[]>;
}
