import { Injectable } from '@angular/core';
import { startOfToday } from 'date-fns';
import type { RemoteAction } from '../../_model/remote-action';
import { LoggingService } from '../logging/logging.service';
import { DbPersistenceService } from '../persistence/db-persistence.service';
import { KeyValuePersistenceService } from '../persistence/key-value-persistence.service';
import { RemoteActionDbTableDefinition } from './remote-action-db-table-definition';
import { fromRow, insertInto, toColumns } from './remote-action-row';
import { TransmittedRemoteActionDaoService } from './transmitted-remote-action-dao.service';
import { TransmittedRemoteActionDbTableDefinition } from './transmitted-remote-action-db-table-definition';

const NAME = 'TransmittedRemoteActionDbDaoService';
/** Holds the start of the day of the last purge. */
export const PURGE_TIMESTAMP_KEY = 'last_remote_actions_purge';

@Injectable({ providedIn: 'root' })
export class TransmittedRemoteActionDbDaoService extends TransmittedRemoteActionDaoService {
  constructor(
    private readonly logger: LoggingService,
    private readonly keyValues: KeyValuePersistenceService,
    private readonly persistence: DbPersistenceService,
    private readonly table: TransmittedRemoteActionDbTableDefinition,
    private readonly outboxTable: RemoteActionDbTableDefinition,
  ) {
    super();
  }

  async addRemoteAction(action: RemoteAction): Promise<void> {
    await this.persistence.executeBatch(await this.persistence.getKezDb(), [
      insertInto(this.table.tableName, toColumns(action)),
      { statement: `DELETE FROM ${this.outboxTable.tableName} WHERE id = ?`, parameters: [action.id] },
    ]);
  }

  async getRemoteActions(afterId = 0): Promise<RemoteAction[]> {
    try {
      const db = await this.persistence.getKezDb();
      const result = await this.persistence.executeQuery(db, {
        statement: `SELECT * FROM ${this.table.tableName} WHERE id > ? AND executionTimestamp >= ? ORDER BY id`,
        parameters: [afterId, startOfToday().getTime()],
      });
      return result?.values.map(fromRow) ?? [];
    } catch (error) {
      this.logger.error(NAME, 'Error reading remote action from db', error);
      return [];
    }
  }

  async purgeRemoteActions(): Promise<void> {
    const today = startOfToday().getTime();
    // A later day than this one comes from a clock that was wrong: it must not put off the purge until then.
    if ((await this.lastPurge()) === today) return;
    try {
      await this.persistence.executeBatch(await this.persistence.getKezDb(), [
        {
          statement: `DELETE FROM ${this.table.tableName} WHERE executionTimestamp < ?`,
          parameters: [today],
        },
      ]);
      await this.keyValues.store(PURGE_TIMESTAMP_KEY, today);
    } catch (error) {
      this.logger.error(NAME, 'Error reading purging remoteactions', error);
    }
  }

  reset(): Promise<void> {
    return this.clear();
  }

  async clear(): Promise<void> {
    const db = await this.persistence.getKezDb();
    await this.persistence.executeBatch(db, [{ statement: `DELETE FROM ${this.table.tableName}` }]);
    await this.keyValues.delete(PURGE_TIMESTAMP_KEY);
  }

  private async lastPurge(): Promise<unknown> {
    try {
      return await this.keyValues.load(PURGE_TIMESTAMP_KEY);
    } catch (error) {
      this.logger.error(NAME, '- Could not get last remote action purge timestamp', error);
      return undefined;
    }
  }
}
