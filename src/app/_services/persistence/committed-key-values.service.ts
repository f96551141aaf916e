import { Injectable } from '@angular/core';
import { Mutex } from 'async-mutex';
import { sharedNextRun } from '../../_util/functions/shared-next-run';
import { toText } from '../../_util/functions/values';
import { LoggingService } from '../logging/logging.service';
import { CommittedKeyValueDbTableDefinition } from './committed-key-value-db-table-definition';
import { DbPersistenceService } from './db-persistence.service';
import { insertStatement } from './db-query';
import type { DbTarget } from './db-target';
import { KeyValuePersistenceService } from './key-value-persistence.service';

/** Between a key and the name of one member of its record. */
const MEMBER = '\n';

/**
 * For a value that must change together with the database. The transaction takes it along; from there it moves to its
 * key after the commit, or at the next start when the app ended in between.
 */
@Injectable({ providedIn: 'root' })
export class CommittedKeyValuesService {
  private readonly tableName: string;
  private readonly move = sharedNextRun(() => this.writes.runExclusive(() => this.moveNow()));
  /** A record is read, changed and written again: nothing may come in between. */
  private readonly writes = new Mutex();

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
      return this.writes.runExclusive(() => this.keyValues.store(key, value));
    }
    await this.take([[key, value]], within);
  }

  /** Changes some members of the record under the key: a large one need not go through the transaction whole. */
  async change(key: string, members: Record<string, unknown>, within: DbTarget): Promise<void> {
    const rows = Object.entries(members).map(([name, value]) => [key + MEMBER + name, value] as const);
    await this.take(rows, within);
  }

  /** With `within` also what that transaction has stored. */
  async load<T>(key: string, within?: DbTarget): Promise<T | undefined> {
    if (!within) {
      await this.move();
      return this.keyValues.load(key);
    }
    const statement = `SELECT value FROM ${this.tableName} WHERE key = ?`;
    const [row] = (await within.run({ statement, parameters: [key] })).values;
    return row ? parse<T>(row['value']) : this.keyValues.load(key);
  }

  private async take(
    rows: readonly (readonly [key: string, value: unknown])[],
    within: DbTarget,
  ): Promise<void> {
    const statement = insertStatement('INSERT OR REPLACE', this.tableName, ['key', 'value']);
    await within.runSet(
      rows.map(([key, value]) => ({ statement, parameters: [key, JSON.stringify(value)] })),
    );
    within.afterCommit(() => {
      this.move().catch((error: unknown) =>
        this.logger.warn('CommittedKeyValuesService', '- left for the next start', rows[0]?.[0], error),
      );
    });
  }

  private async moveNow(): Promise<void> {
    const db = await this.persistence.getKezDb();
    const { values: rows } = await db.run({ statement: `SELECT key, value FROM ${this.tableName}` });
    const changes = new Map<string, Record<string, unknown>>();
    for (const { key, value } of rows) {
      const newValue = parse(value);
      const [name = '', member] = String(key).split(MEMBER);
      if (member === undefined) await this.keyValues.store(name, newValue);
      else changes.set(name, { ...changes.get(name), [member]: newValue });
    }
    for (const [name, members] of changes)
      await this.keyValues.store(name, { ...(await this.keyValues.load<object>(name)), ...members });
    // One that was written anew in the meantime stays for the next time.
    const statement = `DELETE FROM ${this.tableName} WHERE key = ? AND value IS ?`;
    await db.runSet(
      rows.map(({ key, value }) => ({
        statement,
        parameters: [String(key), value === null ? null : String(value)],
      })),
    );
  }
}

function parse<T>(value: unknown): T | undefined {
  return value === null ? undefined : (JSON.parse(toText(value)) as T);
}
