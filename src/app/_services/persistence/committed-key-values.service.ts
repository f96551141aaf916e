import { Injectable } from '@angular/core';
import { Mutex } from 'async-mutex';
import { groupBy } from '../../_util/functions/group-by';
import { sharedNextRun } from '../../_util/functions/shared-next-run';
import { isArray, isDict } from '../../_util/functions/values';
import { LoggingService } from '../logging/logging.service';
import { CommittedKeyValueDbTableDefinition } from './committed-key-value-db-table-definition';
import { DbPersistenceService } from './db-persistence.service';
import { insertStatement } from './db-query';
import type { DbTarget } from './db-target';
import { KeyValuePersistenceService } from './key-value-persistence.service';

/** Between a key and the name of one member of its record. */
const MEMBER = '\n';

interface WaitingRow {
  key: string;
  value: string | null;
}

/**
 * For a value that must change together with the database. The transaction takes it along; from there it moves to its
 * key after the commit, or at the next start when the app ended in between. Single members of a record always wait for
 * the next start: the record may be large.
 */
@Injectable({ providedIn: 'root' })
export class CommittedKeyValuesService {
  private readonly tableName: string;
  private readonly move = sharedNextRun(() => this.writes.runExclusive(() => this.moveNow()));
  /** A record is read, changed and written again: nothing may come in between. */
  private readonly writes = new Mutex();
  private hasMovedMembers = false;
  /** Keys of which some members wait since the start. */
  private readonly changed = new Set<string>();

  constructor(
    private readonly logger: LoggingService,
    private readonly persistence: DbPersistenceService,
    private readonly keyValues: KeyValuePersistenceService,
    table: CommittedKeyValueDbTableDefinition,
  ) {
    this.tableName = table.tableName;
  }

  /**
   * An absent value deletes the key. The value is taken when it is its turn: one in memory then holds no change of a
   * transaction that may yet be taken back.
   */
  async store(key: string, value: unknown, within?: DbTarget): Promise<void> {
    await this.persistence.transaction(async (transaction) => {
      const statement = `DELETE FROM ${this.tableName} WHERE substr(key, 1, ?) = ?`;
      const members = key + MEMBER;
      await transaction.run({ statement, parameters: [members.length, members] });
      await this.take([[key, value]], transaction);
      transaction.afterCommit(() => {
        this.move().catch((error: unknown) =>
          this.logger.warn('CommittedKeyValuesService', '- left for the next start', key, error),
        );
      });
    }, within);
    // Stored it is already; a failure is logged where the move begins.
    if (!within) await this.move().catch(() => undefined);
  }

  /** Changes some members of the record under the key: a large one need not go through the transaction whole. */
  async change(key: string, members: Record<string, unknown>, within: DbTarget): Promise<void> {
    this.changed.add(key);
    const rows = Object.entries(members).map(([name, value]) => [key + MEMBER + name, value] as const);
    await this.take(rows, within);
  }

  /** With `within` also what that transaction has stored. */
  async load<T>(key: string, within?: DbTarget): Promise<T | undefined> {
    try {
      if (!within) {
        await this.move();
        if (!this.changed.has(key)) return await this.keyValues.load(key);
      }
    } catch (error) {
      // As when the storage is full: what was committed holds all the same.
      this.logger.warn('CommittedKeyValuesService', '- read where it waits', key, error);
    }
    const waiting = await this.readWaiting(within ?? (await this.persistence.getKezDb()));
    return (await this.withWaiting(key, waiting.get(key) ?? [])) as T | undefined;
  }

  /** For a list of records. Whatever else stands there counts as unreadable. */
  async loadList<T extends object>(key: string): Promise<T[]> {
    const stored = (await this.load<T[]>(key)) ?? [];
    if (isArray(stored) && stored.every(isDict)) return stored;
    this.keyValues.unreadableKeys.add(key);
    return [];
  }

  private async take(
    rows: readonly (readonly [key: string, value: unknown])[],
    within: DbTarget,
  ): Promise<void> {
    const statement = insertStatement('INSERT OR REPLACE', this.tableName, ['key', 'value']);
    await within.runSet(
      rows.map(([key, value]) => ({ statement, parameters: [key, JSON.stringify(value)] })),
    );
  }

  /** One that cannot be moved keeps none of the others. */
  private async moveNow(): Promise<void> {
    let failure: { error: unknown } | undefined;
    const moved: WaitingRow[] = [];
    const db = await this.persistence.getKezDb();
    for (const [key, rows] of await this.readWaiting(db)) {
      if (this.hasMovedMembers && !rows.some((row) => row.key === key)) continue;
      try {
        await this.keyValues.store(key, await this.withWaiting(key, rows));
        moved.push(...rows);
      } catch (error) {
        failure ??= { error };
      }
    }
    // One that was written anew in the meantime stays for the next time.
    const statement = `DELETE FROM ${this.tableName} WHERE key = ? AND value IS ?`;
    await db.runSet(moved.map(({ key, value }) => ({ statement, parameters: [key, value] })));
    if (failure) throw failure.error;
    this.hasMovedMembers = true;
  }

  /** By the key where they belong. */
  private async readWaiting(db: DbTarget): Promise<Map<string, WaitingRow[]>> {
    const { values } = await db.run({ statement: `SELECT key, value FROM ${this.tableName} ORDER BY key` });
    const rows = values.map(({ key, value }) => ({
      key: String(key),
      value: value === null ? null : String(value),
    }));
    return groupBy(rows, ({ key }) => key.split(MEMBER)[0] ?? '');
  }

  private async withWaiting(key: string, rows: readonly WaitingRow[]): Promise<unknown> {
    const whole = rows.find((row) => row.key === key);
    const stored = whole ? valueOf(whole) : await this.keyValues.load(key);
    const members = rows.filter((row) => row !== whole);
    if (!members.length) return stored;
    const changes = members.map((row) => [row.key.slice(key.length + MEMBER.length), valueOf(row)] as const);
    return { ...(stored as object | undefined), ...Object.fromEntries(changes) };
  }
}

function valueOf({ value }: WaitingRow): unknown {
  return value === null ? undefined : JSON.parse(value);
}
