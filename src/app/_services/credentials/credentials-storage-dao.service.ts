/*
 * Writes the user to both stores at once, but reads the key first and the table only when the key
 * yields nothing. A read that finds the key also refreshes the table row, so the fallback is ready
 * when the key gets lost.
 */
import { Injectable } from '@angular/core';
import { LoggingService } from '../logging/logging.service';
import { DbPersistenceService } from '../persistence/db-persistence.service';
import { insertStatement } from '../persistence/db-query';
import { KeyValuePersistenceService } from '../persistence/key-value-persistence.service';
import { CredentialsDaoService } from './credentials-dao.service';
import { CredentialsDbTableDefinition } from './credentials-db-table-definition';
import { Credentials } from './credentials.service';

const NAME = 'CredentialsStorageDaoService';
const KEY = 'credentials';

/** Under a key and in the database: both hold work of the user, and a browser can lose the one and keep the other. */
@Injectable({ providedIn: 'root' })
export class CredentialsStorageDaoService extends CredentialsDaoService {
  constructor(
    private readonly logger: LoggingService,
    private readonly storage: KeyValuePersistenceService,
    private readonly persistence: DbPersistenceService,
    private readonly table: CredentialsDbTableDefinition,
  ) {
    super();
  }

  async saveCredentials(credentials: Credentials): Promise<void> {
    // Rejects on the first failure without stopping the other write, so one of the two may hold
    // the new user afterwards.
    await Promise.all([this.saveRow(credentials), this.storage.store(KEY, credentials)]);
  }

  async getCredentials(): Promise<Credentials | undefined> {
    // An unreadable key counts as a missing one, so that the table is still asked.
    const stored = await this.storage.load<Credentials | null>(KEY).catch((error: unknown) => {
      this.logger.warn(NAME, '- Could not read the user', error);
      return undefined;
    });
    if (stored) {
      // Earlier versions had the key only, and the user may not sign in again before it is lost.
      await this.saveRow(stored).catch((error: unknown) =>
        this.logger.warn(NAME, '- Could not copy the user', error),
      );
      return stored;
    }
    const db = await this.persistence.getKezDb();
    // An empty table leaves row undefined, which is then the result. A row with "anna" gives that
    // name with isRecovered set.
    const [row] = (await db.run({ statement: `SELECT username FROM ${this.table.tableName}` })).values;
    return row && { username: String(row['username']), isRecovered: true };
  }

  async reset(): Promise<void> {
    return;
  }

  async clear(): Promise<void> {
    // The table goes first: if that fails, the key is still there and the user stays fully known.
    await this.persistence.truncateTable(await this.persistence.getKezDb(), this.table.tableName);
    await this.storage.delete(KEY);
  }

  private async saveRow({ username }: Credentials): Promise<void> {
    // The fixed id 1 makes each save replace the former row, which keeps the table at one user.
    await this.persistence.executeQuery(await this.persistence.getKezDb(), {
      statement: insertStatement('INSERT OR REPLACE', this.table.tableName, ['id', 'username']),
      parameters: [1, username],
    });
  }
}
