/*
 * Keeps the identity server as one entry in the key-value storage, where saving replaces it and a
 * null on loading becomes undefined.
 */
import { Injectable } from '@angular/core';
import { KeyValuePersistenceService } from '../persistence/key-value-persistence.service';
import { IdentityServer, IdentityServerDaoService } from './identity-server-dao.service';

const KEY = '_identity_server';

@Injectable({ providedIn: 'root' })
export class IdentityServerStorageDaoService extends IdentityServerDaoService {
  constructor(private readonly storage: KeyValuePersistenceService) {
    super();
  }

  saveIdentitiyServer(identityServer: IdentityServer): Promise<void> {
    return this.storage.store(KEY, identityServer);
  }

  async getIdentitiyServer(): Promise<IdentityServer | undefined> {
    return (await this.storage.load<IdentityServer | null>(KEY)) ?? undefined;
  }

  /**
   * Resolves without touching the storage, so the entry is still there afterwards; clear is the
   * method that deletes it.
   */
  async reset(): Promise<void> {
    return;
  }

  clear(): Promise<void> {
    return this.storage.delete(KEY);
  }
}
