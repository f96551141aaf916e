import type { SQLiteDBConnection } from '@capacitor-community/sqlite';
import { messageOf } from '../../_util/functions/error-details';
import type { DbQuery, DbResult, DbRow } from './db-query';

const READS = /^\s*(SELECT|PRAGMA|WITH)\b/i;

/** With these SQLite may take back a whole transaction by itself. What came later would be stored without it. */
const ENDS_TRANSACTION = /disk is full|disk I\/O error|out of memory|database is locked|interrupted/i;

export function mayEndTransaction(error: unknown): boolean {
  return ENDS_TRANSACTION.test(messageOf(error) ?? String(error));
}

/** How statements are handed to the SQL plugin, each in a transaction of its own or all in one that is open. */
export class DbStatements {
  constructor(
    private readonly connection: SQLiteDBConnection,
    private readonly isInTransaction: boolean,
  ) {}

  async run({ statement, parameters }: DbQuery): Promise<DbResult> {
    const values = parameters && bindable(parameters);
    if (READS.test(statement))
      return {
        values: ((await this.connection.query(statement, values)).values as DbRow[] | undefined) ?? [],
      };
    const { changes } = await this.connection.run(statement, values, !this.isInTransaction);
    return { values: [], lastId: changes?.lastId };
  }

  async runSet(queries: readonly DbQuery[]): Promise<void> {
    const set = queries.map(({ statement, parameters = [] }) => ({
      statement,
      values: bindable(parameters),
    }));
    if (set.length) await this.connection.executeSet(set, !this.isInTransaction);
  }

  async runEach(queries: readonly DbQuery[]): Promise<void> {
    const messages: string[] = [];
    for (const query of queries)
      try {
        await this.run(query);
      } catch (error) {
        console.warn('- could not run', query.statement, error);
        if (this.isInTransaction && mayEndTransaction(error)) throw error;
        messages.push(messageOf(error) ?? String(error));
      }
    if (messages.length) throw new Error(messages.join(', '));
  }
}

function bindable(parameters: readonly unknown[]): unknown[] {
  return parameters.map((value) => value ?? null);
}
