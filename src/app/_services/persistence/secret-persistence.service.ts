import { Injectable } from '@angular/core';
import { SecureStore } from '../../_platform/secure-store/secure-store';
import { UndecryptableError } from '../../_platform/secure-store/undecryptable-error';
import { LoggingService } from '../logging/logging.service';
import { KeyValuePersistenceService } from './key-value-persistence.service';

const NAME = 'SecretPersistenceService';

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

  /** Fails while the device's key store does. Only a secret that can never be decrypted again counts as absent. */
  async load(key: string): Promise<string | undefined> {
    const plain = await this.storage.load<unknown>(key);
    if (typeof plain === 'string') {
      // Earlier versions kept it in the clear.
      await this.store(key, plain).catch((error: unknown) =>
        this.logger.warn(NAME, '- Could not encrypt', key, error),
      );
      return plain;
    }
    try {
      return (await this.secrets.get(key)) ?? undefined;
    } catch (error) {
      this.logger.warn(NAME, '- Could not decrypt', key, error);
      if (error instanceof UndecryptableError) return undefined;
      throw error;
    }
  }

  async delete(key: string): Promise<void> {
    await this.secrets.remove(key);
    await this.storage.delete(key);
  }
}
