import { Injectable } from '@angular/core';
import { sharedNextRun } from '../../_util/functions/shared-next-run';
import { LoggingService } from '../logging/logging.service';
import { CommittedKeyValueDbTableDefinition } from './committed-key-value-db-table-definition';
import { DbPersistenceService } from './db-persistence.service';
import { insertStatement } from './db-query';
import type { DbTarget } from './db-target';
import { KeyValuePersistenceService } from './key-value-persistence.service';

/**
 * For a value that must change together with the database. The transaction takes it along; from there it moves to its
 * key after the commit, or at the next start when the app ended in between.
 */
@Injectable({ providedIn: 'root' })
export class CommittedKeyValuesService {
  private readonly tableName: string;
  private readonly move = sharedNextRun(() => this.moveNow());

  constructor(
    private readonly logger: LoggingService,
    private readonly persistence: DbPersistenceService,
    private readonly keyValues: KeyValuePersistenceService,
    table: CommittedKeyValueDbTableDefinition,
  ) {
    this.tableName = table.tableName;
  }

  /** An absent value deletes the key. */
  async store(key: string, value: unknown, within?: DbTarget): Promise<void> {
    if (!within) {
      await this.move();
      return this.keyValues.store(key, value);
    }
    await within.run({
      statement: insertStatement('INSERT OR REPLACE', this.tableName, ['key', 'value']),
      parameters: [key, JSON.stringify(value)],
    });
    within.afterCommit(() => {
      this.move().catch((error: unknown) =>
        this.logger.warn('CommittedKeyValuesService', '- left for the next start', key, error),
      );
    });
  }

  async load<T>(key: string): Promise<T | undefined> {
    await this.move();
    return this.keyValues.load(key);
  }

  private async moveNow(): Promise<void> {
    const db = await this.persistence.getKezDb();
    const { values } = await db.run({ statement: `SELECT key, value FROM ${this.tableName}` });
    for (const { key, value } of values) {
      await this.keyValues.store(String(key), value === null ? undefined : JSON.parse(String(value)));
      await db.run({
        statement: `DELETE FROM ${this.tableName} WHERE key = ? AND value IS ?`,
        parameters: [String(key), value === null ? null : String(value)],
      });
    }
  }
}
