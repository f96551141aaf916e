/*
 * Keeps the waiting actions as rows of one table, in the order of their ids. Reads go through
 * `toRemoteAction`, which sets aside rows that cannot be parsed instead of failing, so one broken
 * row does not block those behind it. Inserts go through `insertNext`, which relies on `highestId`
 * to give no id twice while the app runs. Failures of the database itself are passed on to the
 * caller.
 */
import { Injectable } from '@angular/core';
import type { RemoteAction } from '../../_model/remote-action';
import { LoggingService } from '../logging/logging.service';
import { DbPersistenceService } from '../persistence/db-persistence.service';
import type { DbQuery, DbRow } from '../persistence/db-query';
import type { DbTarget } from '../persistence/db-target';
import { RemoteActionDaoService } from './remote-action-dao.service';
import { RemoteActionDbTableDefinition } from './remote-action-db-table-definition';
import { fromRow, insertInto, type RemoteActionColumns, toColumns } from './remote-action-row';

@Injectable({ providedIn: 'root' })
export class RemoteActionDbDaoService extends RemoteActionDaoService {
  private readonly tableName: string;
  /** Rows that cannot be read: kept, but passed over. */
  private readonly unreadable = new Set<number>();
  /** Of the actions that somebody may hold: added or read since the start of the app. */
  private highestId = 0;

  constructor(
    private readonly logger: LoggingService,
    private readonly persistence: DbPersistenceService,
    table: RemoteActionDbTableDefinition,
  ) {
    super();
    this.tableName = table.tableName;
  }

  /**
   * Runs on `within` if given, so that the row belongs to the caller's transaction. The result is
   * built from the written columns and the new id, without reading the row again.
   */
  async addRemoteAction(action: RemoteAction, within?: DbTarget): Promise<RemoteAction> {
    const columns = {
      ...toColumns(action),
      afterSendAction: JSON.stringify(action.afterSendActions),
      pi_delayFilesDeletion: Number(action.pi_delayFilesDeletion),
    };
    const db = within ?? (await this.persistence.getKezDb());
    const result = await this.persistence.executeQuery(db, this.insertNext(columns));
    this.highestId = Math.max(this.highestId, result?.lastId ?? 0);
    return fromRow({ ...columns, id: result?.lastId });
  }

  async getRemoteActions(): Promise<RemoteAction[]> {
    const rows = await this.read(`SELECT * FROM ${this.tableName} ORDER BY id`);
    return rows.flatMap((row) => this.toRemoteAction(row) ?? []);
  }

  async getNextRemoteAction(
    nonFifo: boolean,
    exceptIds: readonly number[] = [],
  ): Promise<RemoteAction | undefined> {
    // The ids to leave out travel as one JSON array, so the statement needs one parameter however
    // many they are. `IS NOT 1` also finds rows whose `fifo` is NULL, which `<> 1` would pass
    // over.
    const statement =
      `SELECT * FROM ${this.tableName} WHERE id NOT IN (SELECT value FROM json_each(?))` +
      `${nonFifo ? ' AND fifo IS NOT 1' : ''} ORDER BY id LIMIT 1`;
    // Ends because each row that cannot be read joins `unreadable` and is left out of the next
    // query. If row 3 is broken and row 4 is not, the second round gives row 4.
    for (;;) {
      const except = JSON.stringify([...exceptIds, ...this.unreadable]);
      const [row] = await this.read(statement, [except]);
      const action = row && this.toRemoteAction(row);
      if (action || !row) return action;
    }
  }

  async isEmpty(): Promise<boolean> {
    return !(await this.read(`SELECT id FROM ${this.tableName} LIMIT 1`)).length;
  }

  /**
   * `json_patch` merges: members of the same name are replaced, the others stay, and a member that
   * is null is removed. For a deleted row the update changes nothing.
   */
  async addToBody(id: number, members: object): Promise<void> {
    await this.write({
      statement: `UPDATE ${this.tableName} SET data = json_patch(data, ?) WHERE id = ?`,
      parameters: [JSON.stringify(members), id],
    });
  }

  async removeRemoteAction({ id }: RemoteAction): Promise<void> {
    await this.write({ statement: `DELETE FROM ${this.tableName} WHERE id = ?`, parameters: [id] });
  }

  reset(): Promise<void> {
    return this.clear();
  }

  /**
   * `highestId` stays as it is: somebody may still hold an action that was deleted here, and its
   * id must not go to a new one.
   */
  async clear(): Promise<void> {
    await this.write({ statement: `DELETE FROM ${this.tableName}` });
    this.unreadable.clear();
  }

  /**
   * The database by itself would give the id of a deleted action to the next one, which whoever still holds the
   * deleted one would then take for it.
   */
  private insertNext(columns: RemoteActionColumns): DbQuery {
    const { statement, parameters = [] } = insertInto(this.tableName, columns);
    // With 7 as the highest id handed out and an empty table, the next id is 8. `IFNULL` is needed
    // because `MAX` of a number and NULL is NULL in SQLite.
    const nextId = `MAX(?, IFNULL((SELECT MAX(id) FROM ${this.tableName}), 0)) + 1`;
    // `replace` changes only the first match, which is the bracket that opens the column list. The
    // `?` of the new id comes before those of the values, so `highestId` must be the first
    // parameter.
    return {
      statement: statement.replace('(', '(id, ').replace('VALUES (', `VALUES (${nextId}, `),
      parameters: [this.highestId, ...parameters],
    };
  }

  private async read(statement: string, parameters: string[] = []): Promise<DbRow[]> {
    const db = await this.persistence.getKezDb();
    return (await this.persistence.executeQuery(db, { statement, parameters }))?.values ?? [];
  }

  private async write(query: DbQuery): Promise<void> {
    await this.persistence.executeBatch(await this.persistence.getKezDb(), [query]);
  }

  private toRemoteAction(row: DbRow): RemoteAction | undefined {
    const id = Number(row['id']);
    // Before the parsing, so that the ids of unreadable rows count too.
    this.highestId = Math.max(this.highestId, id);
    try {
      return fromRow(row);
    } catch (error) {
      // The list is read again and again; each broken row is logged only the first time.
      if (!this.unreadable.has(id))
        this.logger.error(
          'RemoteActionDbDaoService',
          'Error reading remote action from db, set aside:',
          id,
          error,
        );
      this.unreadable.add(id);
      return undefined;
    }
  }
}
