import { Injectable } from '@angular/core';
import { SecureStore } from '../../_platform/secure-store/secure-store';
import { LoggingService } from '../logging/logging.service';
import { KeyValuePersistenceService } from './key-value-persistence.service';

/** Tokens and other secrets that survive restarts. */
@Injectable({ providedIn: 'root' })
export class SecretPersistenceService {
  constructor(
    private readonly logger: LoggingService,
    private readonly storage: KeyValuePersistenceService,
    private readonly secrets: SecureStore,
  ) {}

  async store(key: string, secret: string): Promise<void> {
    await this.secrets.set(key, secret);
    await this.storage.delete(key);
  }

  /** A secret that the device can no longer decrypt, as after a move to another one, counts as absent. */
  async load(key: string): Promise<string | undefined> {
    const plain = await this.storage.load<unknown>(key);
    const isPlain = typeof plain === 'string';
    try {
      if (!isPlain) return (await this.secrets.get(key)) ?? undefined;
      // Earlier versions kept it in the clear.
      await this.store(key, plain);
    } catch (error) {
      this.logger.warn('SecretPersistenceService', '- Could not encrypt or decrypt', key, error);
    }
    return isPlain ? plain : undefined;
  }

  async delete(key: string): Promise<void> {
    await this.secrets.remove(key);
    await this.storage.delete(key);
  }
}
