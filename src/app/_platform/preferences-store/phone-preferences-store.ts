/*
 * Keeps text entries through Capacitor's Preferences plugin. The plugin wraps its answers in
 * objects, which the reading methods and `migrate` unwrap, so that callers get the bare text, the
 * list of keys or the migrated keys.
 */
import { Preferences } from '@capacitor/preferences';
import type { PreferencesStore } from './preferences-store';

export class PhonePreferencesStore implements PreferencesStore {
  async get(key: string): Promise<string | null> {
    return (await Preferences.get({ key })).value;
  }

  set(key: string, value: string): Promise<void> {
    return Preferences.set({ key, value });
  }

  remove(key: string): Promise<void> {
    return Preferences.remove({ key });
  }

  clear(): Promise<void> {
    return Preferences.clear();
  }

  async keys(): Promise<string[]> {
    return (await Preferences.keys()).keys;
  }

  async migrate(): Promise<string[]> {
    return (await Preferences.migrate()).migrated;
  }
}
