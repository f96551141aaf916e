import { KeychainAccess, SecureStorage } from '@aparajita/capacitor-secure-storage';
import { Preferences } from '@capacitor/preferences';
import type { SecureStore } from './secure-store';

const INSTALLATION_MARK = 'secure_store_in_use';

export class PhoneSecureStore implements SecureStore {
  private ready: Promise<void> | undefined;

  async get(key: string): Promise<string | null> {
    await (this.ready ??= this.forgetEarlierInstallation());
    const value = await SecureStorage.get(key, false);
    return typeof value === 'string' ? value : null;
  }

  async set(key: string, value: string): Promise<void> {
    await (this.ready ??= this.forgetEarlierInstallation());
    // The app also works in the background, while the phone is locked.
    await SecureStorage.set(key, value, false, false, KeychainAccess.afterFirstUnlockThisDeviceOnly);
  }

  async remove(key: string): Promise<void> {
    await (this.ready ??= this.forgetEarlierInstallation());
    await SecureStorage.remove(key);
  }

  /** An iPhone keeps secrets when the app is deleted, unlike everything else that belongs to them. */
  private async forgetEarlierInstallation(): Promise<void> {
    if ((await Preferences.get({ key: INSTALLATION_MARK })).value) return;
    await SecureStorage.clear();
    await Preferences.set({ key: INSTALLATION_MARK, value: 'true' });
  }
}
