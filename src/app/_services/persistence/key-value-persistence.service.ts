/*
 * Keeps values as JSON text in the preferences store and parses them again on loading. On creation
 * it also starts moving entries that earlier storage left behind, without anyone waiting for the
 * end of it. A text that cannot be parsed loads as absent, and its key is remembered for as long
 * as the service lives.
 */
import { Injectable } from '@angular/core';
import { PreferencesStore } from '../../_platform/preferences-store/preferences-store';

const LEGACY_PREFIX = '_cap_';

/** Small records and settings that survive restarts, each as JSON text under its key. */
@Injectable({ providedIn: 'root' })
export class KeyValuePersistenceService {
  /** Those that held something else than what was stored there. The app does without. */
  readonly unreadableKeys = new Set<string>();

  constructor(private readonly preferences: PreferencesStore) {
    this.moveLegacyEntries();
  }

  async store(key: string, value: unknown): Promise<void> {
    // `JSON.stringify` gives undefined for undefined or a function, so storing these removes the
    // key. Null is different: it is stored as the text "null" and loads as null, not as undefined.
    const text = JSON.stringify(value) as string | undefined;
    if (text === undefined) await this.preferences.remove(key);
    else await this.preferences.set(key, text);
  }

  async load<T>(key: string): Promise<T | undefined> {
    const text = await this.preferences.get(key);
    if (text === null) return undefined;
    try {
      return JSON.parse(text) as T;
    } catch {
      this.unreadableKeys.add(key);
      return undefined;
    }
  }

  async delete(key: string): Promise<void> {
    await this.preferences.remove(key);
  }

  async deleteAll(): Promise<void> {
    await this.preferences.clear();
  }

  async getKeys(): Promise<{ keys: string[] }> {
    return { keys: await this.preferences.keys() };
  }

  private moveLegacyEntries(): void {
    for (const oldKey of Object.keys(localStorage)) {
      if (!oldKey.startsWith(LEGACY_PREFIX)) continue;
      const key = oldKey.slice(LEGACY_PREFIX.length);
      console.log('LocalStorage migrate key', key);
      // The old entry goes only after the new one is written; after a failure it stays and is
      // found again at the next start.
      this.preferences.set(key, localStorage.getItem(oldKey) ?? '').then(
        () => localStorage.removeItem(oldKey),
        (error: unknown) => console.warn('- left for the next start', key, error),
      );
    }
    this.preferences.migrate().then(
      (keys) => console.log('LocalStorage migration result', keys),
      (error: unknown) => console.warn('- earlier preferences not migrated', error),
    );
  }
}
