/*
 * Keeps the server configuration as a single entry in the key-value storage, so saving again
 * replaces the earlier one.
 */
import { Injectable } from '@angular/core';
import { KeyValuePersistenceService } from '../persistence/key-value-persistence.service';
import { CommunicationDaoService } from './communication-dao.service';
import { ServerConfig } from './server-config';

const KEY = 'server_conf';

@Injectable({ providedIn: 'root' })
export class CommunicationStorageDaoService extends CommunicationDaoService {
  constructor(private readonly storage: KeyValuePersistenceService) {
    super();
  }

  saveServerConfig(config: ServerConfig): Promise<void> {
    return this.storage.store(KEY, config);
  }

  async loadServerConfig(): Promise<ServerConfig | undefined> {
    // The storage may give null for an absent entry; callers get undefined for it, as the contract
    // promises.
    return (await this.storage.load<ServerConfig | null>(KEY)) ?? undefined;
  }
}
