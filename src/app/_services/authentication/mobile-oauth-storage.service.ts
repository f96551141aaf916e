import { Injectable } from '@angular/core';
import type { OAuthStorage } from 'angular-oauth2-oidc';
import { SecureStore } from '../../_platform/secure-store/secure-store';
import { LoggingService } from '../logging/logging.service';
import { KeyValuePersistenceService } from '../persistence/key-value-persistence.service';

const NAME = 'MobileOAuthStorageService';
const PREFIX = 'oauth_';
const SECRETS = ['access_token', 'refresh_token', 'id_token'];

/** What the OpenID client keeps: read from memory, since the client cannot wait, and written through. */
@Injectable({ providedIn: 'root' })
export class MobileOAuthStorageService implements OAuthStorage {
  private readonly items = new Map<string, string>();
  private readonly loaded: Promise<void>;
  /** One write after the other, so that a removed token cannot come back. */
  private writes: Promise<unknown> = Promise.resolve();

  constructor(
    private readonly logger: LoggingService,
    private readonly storage: KeyValuePersistenceService,
    private readonly secrets: SecureStore,
  ) {
    this.loaded = this.load();
    this.loaded.catch((error: unknown) => this.logger.error(NAME, '- Could not load the sign-in', error));
  }

  isLoaded(): Promise<void> {
    return this.loaded;
  }

  getItem(name: string): string | null {
    return this.items.get(name) ?? null;
  }

  setItem(name: string, data: string): void {
    this.items.set(name, data);
    this.write(name, () =>
      SECRETS.includes(name)
        ? this.secrets.set(PREFIX + name, data)
        : this.storage.store(PREFIX + name, data),
    );
  }

  removeItem(name: string): void {
    this.items.delete(name);
    this.write(name, () =>
      SECRETS.includes(name) ? this.secrets.remove(PREFIX + name) : this.storage.delete(PREFIX + name),
    );
  }

  private async load(): Promise<void> {
    const { keys } = await this.storage.getKeys();
    const names = keys.filter((key) => key.startsWith(PREFIX)).map((key) => key.slice(PREFIX.length));
    await Promise.all(names.map((name) => this.loadItem(name)));
    // An iPhone keeps secrets when the app is deleted: without other items they are of an earlier installation.
    if (names.length) await Promise.all(SECRETS.map((name) => this.loadSecret(name)));
    else SECRETS.forEach((name) => this.removeItem(name));
    this.logger.log(NAME, '- loaded', [...this.items.keys()]);
  }

  private async loadItem(name: string): Promise<void> {
    const data = await this.storage.load<string>(PREFIX + name);
    if (typeof data !== 'string') return;
    if (SECRETS.includes(name)) {
      // Earlier versions kept the tokens in the clear.
      this.setItem(name, data);
      this.write(name, () => this.storage.delete(PREFIX + name));
    } else {
      this.items.set(name, data);
    }
  }

  private async loadSecret(name: string): Promise<void> {
    if (this.items.has(name)) return;
    try {
      const data = await this.secrets.get(PREFIX + name);
      if (data !== null) this.items.set(name, data);
    } catch (error) {
      this.logger.warn(NAME, '- unreadable, so the user has to sign in again:', name, error);
    }
  }

  private write(name: string, write: () => Promise<unknown>): void {
    this.writes = this.writes
      .then(write)
      .catch((error: unknown) => this.logger.warn(NAME, '- Could not store', name, error));
  }
}
