/*
 * Keeps text entries in an IndexedDB store of its own, which goes along with each idb-keyval call:
 * without it the library would use its default store.
 */
import { clear, createStore, del, get, keys, set } from 'idb-keyval';
import type { PreferencesStore } from './preferences-store';

/** Over IndexedDB: the browser's local storage holds 5 MB, which remembered signatures alone can fill. */
export class WebPreferencesStore implements PreferencesStore {
  private readonly store = createStore('kez.preferences', 'entries');

  async get(key: string): Promise<string | null> {
    // An absent key gives undefined here, but the interface promises null. An empty text stays a
    // text.
    return (await get<string>(key, this.store)) ?? null;
  }

  set(key: string, value: string): Promise<void> {
    return set(key, value, this.store);
  }

  remove(key: string): Promise<void> {
    return del(key, this.store);
  }

  clear(): Promise<void> {
    return clear(this.store);
  }

  keys(): Promise<string[]> {
    return keys<string>(this.store);
  }

  async migrate(): Promise<string[]> {
    return [];
  }
}
