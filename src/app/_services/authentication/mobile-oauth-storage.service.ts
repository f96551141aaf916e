import { Injectable } from '@angular/core';
import type { OAuthStorage } from 'angular-oauth2-oidc';
import { Mutex } from 'async-mutex';
import { sharedAttempt } from '../../_util/functions/shared-attempt';
import { LoggingService } from '../logging/logging.service';
import { KeyValuePersistenceService } from '../persistence/key-value-persistence.service';
import { SecretPersistenceService } from '../persistence/secret-persistence.service';

const NAME = 'MobileOAuthStorageService';
const PREFIX = 'oauth_';
const SECRETS = ['access_token', 'refresh_token', 'id_token'];

/** What the OpenID client keeps: read from memory, since the client cannot wait, and written through. */
@Injectable({ providedIn: 'root' })
export class MobileOAuthStorageService implements OAuthStorage {
  private readonly items = new Map<string, string>();
  /** Tried again when asked again: the device's key store may have been locked. */
  readonly isLoaded = sharedAttempt(() => this.load());
  /** One write after the other, so that a removed token cannot come back. */
  private readonly turns = new Mutex();

  constructor(
    private readonly logger: LoggingService,
    private readonly storage: KeyValuePersistenceService,
    private readonly secrets: SecretPersistenceService,
  ) {
    this.isLoaded().catch((error: unknown) => this.logger.error(NAME, '- Could not load the sign-in', error));
  }

  getItem(name: string): string | null {
    return this.items.get(name) ?? null;
  }

  setItem(name: string, data: string): void {
    this.items.set(name, data);
    this.write(name, () => this.storeOf(name).store(PREFIX + name, data));
  }

  removeItem(name: string): void {
    this.items.delete(name);
    this.write(name, () => this.storeOf(name).delete(PREFIX + name));
  }

  /** Resolves once all that was set until now is on the device's storage. */
  async isStored(): Promise<void> {
    await this.turns.runExclusive(() => undefined);
  }

  private async load(): Promise<void> {
    const { keys } = await this.storage.getKeys();
    const stored = keys.filter((key) => key.startsWith(PREFIX)).map((key) => key.slice(PREFIX.length));
    const names = [...new Set([...stored, ...SECRETS])];
    await Promise.all(
      names.map(async (name) => {
        const data = await this.storeOf(name).load<string>(PREFIX + name);
        if (data !== undefined) this.items.set(name, data);
      }),
    );
    this.logger.log(NAME, '- loaded', [...this.items.keys()]);
  }

  private storeOf(name: string): KeyValuePersistenceService | SecretPersistenceService {
    return SECRETS.includes(name) ? this.secrets : this.storage;
  }

  private write(name: string, write: () => Promise<void>): void {
    this.turns
      .runExclusive(write)
      .catch((error: unknown) => this.logger.warn(NAME, '- Could not store', name, error));
  }
}
