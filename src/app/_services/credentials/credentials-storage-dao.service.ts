import { Injectable } from '@angular/core';
import { KeyValuePersistenceService } from '../persistence/key-value-persistence.service';
import { CredentialsDaoService } from './credentials-dao.service';
import { Credentials } from './credentials.service';

const KEY = 'credentials';

@Injectable({ providedIn: 'root' })
export class CredentialsStorageDaoService extends CredentialsDaoService {
  constructor(private readonly storage: KeyValuePersistenceService) {
    super();
  }

  saveCredentials(credentials: Credentials): Promise<void> {
    return this.storage.store(KEY, credentials);
  }

  async getCredentials(): Promise<Credentials | undefined> {
    return (await this.storage.load<Credentials | null>(KEY)) ?? undefined;
  }

  async reset(): Promise<void> {
    return;
  }

  clear(): Promise<void> {
    return this.storage.delete(KEY);
  }
}
