/*
 * Keeps the token id in the secret storage and the build version in the plain key-value storage.
 * Clearing deletes just the token id, and a reset deletes neither.
 */
import { Injectable } from '@angular/core';
import { KeyValuePersistenceService } from '../persistence/key-value-persistence.service';
import { SecretPersistenceService } from '../persistence/secret-persistence.service';
import { AppDaoService } from './app-dao.service';

/**
 * Part of the keys on the device: with another prefix, values stored earlier would no longer be
 * found.
 */
const PREFIX = 'app-service_';
const TOKEN_ID = `${PREFIX}tokenId`;
const BUILD_VERSION = `${PREFIX}buildVersion`;

@Injectable({ providedIn: 'root' })
export class AppStorageDaoService extends AppDaoService {
  constructor(
    private readonly storage: KeyValuePersistenceService,
    private readonly secrets: SecretPersistenceService,
  ) {
    super();
  }

  loadTokenId(): Promise<string | undefined> {
    return this.secrets.load(TOKEN_ID);
  }

  saveTokenId(tokenId: string): Promise<void> {
    return this.secrets.store(TOKEN_ID, tokenId);
  }

  async loadBuildVersion(): Promise<string | undefined> {
    // The storage may give null, but callers compare with undefined to recognise a new device.
    return (await this.storage.load<string | null>(BUILD_VERSION)) ?? undefined;
  }

  saveBuildVersion(buildVersion: string): Promise<void> {
    return this.storage.store(BUILD_VERSION, buildVersion);
  }

  async reset(): Promise<void> {
    return;
  }

  clear(): Promise<void> {
    return this.secrets.delete(TOKEN_ID);
  }
}
