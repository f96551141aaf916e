import type { DbQuery, DbResult } from './db-query';

/** What statements run on: a database, or one transaction of it. */
export interface DbTarget {
  run(query: DbQuery): Promise<DbResult>;
  /** One call for all. On a database all or nothing; in a transaction a failure leaves the statements before it. */
  runSet(queries: readonly DbQuery[]): Promise<void>;
  /** One by one, going on after failures. */
  runEach(queries: readonly DbQuery[]): Promise<void>;
  /** At once, or when the transaction is committed: for what the app shows of its stored data. */
  afterCommit(publish: () => void): void;
  /** For what is in memory before it is stored. Never called outside of a transaction. */
  afterRollback(takeBack: () => void): void;
}
