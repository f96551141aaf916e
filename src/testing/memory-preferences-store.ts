import { PreferencesStore } from '../app/_platform/preferences-store/preferences-store';

/** Keeps its entries for as long as the test keeps the object: hand it on to play a restart of the app. */
export class MemoryPreferencesStore extends PreferencesStore {
  readonly entries = new Map<string, string>();

  async get(key: string): Promise<string | null> {
    return this.entries.get(key) ?? null;
  }

  async set(key: string, value: string): Promise<void> {
    this.entries.set(key, value);
  }

  async remove(key: string): Promise<void> {
    this.entries.delete(key);
  }

  async clear(): Promise<void> {
    this.entries.clear();
  }

  async keys(): Promise<string[]> {
    return [...this.entries.keys()];
  }

  async migrate(): Promise<string[]> {
    return [];
  }
}
