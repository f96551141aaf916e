/*
 * Encrypts each text with AES-GCM before it goes into IndexedDB. One key serves all entries and
 * lies in the same store; reading and writing both get it through `getKey`, which loads it or
 * makes it.
 */
import { createStore, del, get, set, update } from 'idb-keyval';
import { sharedAttempt } from '../../_util/functions/shared-attempt';
import type { SecureStore } from './secure-store';
import { UndecryptableError } from './undecryptable-error';

/**
 * Lies among the entries, so no secret may be stored under this name.
 */
const KEY = '#key';
const ALGORITHM = 'AES-GCM';

interface Encrypted {
  iv: Uint8Array<ArrayBuffer>;
  data: ArrayBuffer;
}

/** Encrypts with a key that the browser keeps and never gives out. Works only on https and localhost. */
export class WebSecureStore implements SecureStore {
  private readonly store = createStore('kez.secrets', 'entries');
  private readonly getKey = sharedAttempt(() => this.loadKey());

  async get(key: string): Promise<string | null> {
    const entry = await get<Encrypted>(key, this.store);
    // Comes before the key, so that looking for an absent secret doesn't create one.
    if (!entry) return null;
    const cryptoKey = await this.getKey();
    try {
      const data = await crypto.subtle.decrypt({ name: ALGORITHM, iv: entry.iv }, cryptoKey, entry.data);
      return new TextDecoder().decode(data);
    } catch (error) {
      // AES-GCM also verifies the data, so a different key or changed bytes fail instead of giving
      // garbled text.
      throw new UndecryptableError('The secret belongs to another key', { cause: error });
    }
  }

  async set(key: string, value: string): Promise<void> {
    const cryptoKey = await this.getKey();
    // Must be new for each encryption with the same key. Decrypting needs it again, so it is
    // stored beside the data.
    const iv = crypto.getRandomValues(new Uint8Array(12));
    const data = await crypto.subtle.encrypt(
      { name: ALGORITHM, iv },
      cryptoKey,
      new TextEncoder().encode(value),
    );
    await set(key, { iv, data } satisfies Encrypted, this.store);
  }

  remove(key: string): Promise<void> {
    return del(key, this.store);
  }

  private async loadKey(): Promise<CryptoKey> {
    const stored = await get<CryptoKey>(KEY, this.store);
    if (stored) return stored;
    let key = await crypto.subtle.generateKey({ name: ALGORITHM, length: 256 }, false, [
      'encrypt',
      'decrypt',
    ]);
    // Another tab may have been faster.
    await update<CryptoKey>(KEY, (current) => (key = current ?? key), this.store);
    // This is the key in the store: if another tab saved its own after the first look, `update`
    // kept that one and dropped the key made here.
    return key;
  }
}
