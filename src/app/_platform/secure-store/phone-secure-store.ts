import { KeychainAccess, SecureStorage, StorageErrorType } from '@aparajita/capacitor-secure-storage';
import { Preferences } from '@capacitor/preferences';
import { messageOf } from '../../_util/functions/error-details';
import { sharedAttempt } from '../../_util/functions/shared-attempt';
import { textMember } from '../../_util/functions/values';
import type { SecureStore } from './secure-store';
import { UndecryptableError } from './undecryptable-error';

/** Android names the reason in the message only. Others, such as a locked phone, pass. */
const LOST_KEY = /AEADBadTag|KeyPermanentlyInvalidated|UnrecoverableKey/;
const INSTALLATION_MARK = 'secure_store_in_use';

export class PhoneSecureStore implements SecureStore {
  private readonly ready = sharedAttempt(() => this.forgetEarlierInstallation());

  async get(key: string): Promise<string | null> {
    await this.ready();
    try {
      const value = await SecureStorage.get(key, false);
      return typeof value === 'string' ? value : null;
    } catch (error) {
      throw isLost(error)
        ? new UndecryptableError('The secret cannot be decrypted', { cause: error })
        : error;
    }
  }

  async set(key: string, value: string): Promise<void> {
    await this.ready();
    // The app also works in the background, while the phone is locked.
    await SecureStorage.set(key, value, false, false, KeychainAccess.afterFirstUnlockThisDeviceOnly);
  }

  async remove(key: string): Promise<void> {
    await this.ready();
    await SecureStorage.remove(key);
  }

  /** An iPhone keeps secrets when the app is deleted, unlike everything else that belongs to them. */
  private async forgetEarlierInstallation(): Promise<void> {
    if ((await Preferences.get({ key: INSTALLATION_MARK })).value) return;
    await SecureStorage.clear();
    await Preferences.set({ key: INSTALLATION_MARK, value: 'true' });
  }
}

function isLost(error: unknown): boolean {
  const isInvalid = textMember(error, 'code') === (StorageErrorType.invalidData as string);
  return isInvalid || LOST_KEY.test(messageOf(error) ?? '');
}
