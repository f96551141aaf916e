import type { SQLiteDBConnection } from '@capacitor-community/sqlite';
import { Semaphore } from 'async-mutex';
import { sharedAttempt } from '../../_util/functions/shared-attempt';
import type { DbQuery, DbResult } from './db-query';
import { DbSchema, upgradeSchema } from './db-schema';
import { DbStatements } from './db-statements';
import type { DbTarget } from './db-target';
import { DbTransaction } from './db-transaction';

/** So many are handed over together. Whatever else runs takes all their places, and so is alone. */
const READS_AT_ONCE = 100;
const READS = /^\s*SELECT\b/i;

/**
 * The one way to a database. Statements and transactions run one after another: on Android a statement that
 * starts while another one's transaction is open rolls that transaction back, and what somebody else writes in
 * the meantime must not be lost with a transaction that is taken back. Only reads do not wait for each other, or the
 * database would be idle whenever the app is busy.
 */
export class DbConnection implements DbTarget {
  private readonly turns = new Semaphore(READS_AT_ONCE);
  private readonly statements: DbStatements;

  /** Opens and upgrades the database, which its first statement would do as well. */
  readonly open = sharedAttempt(() => this.openNow());

  constructor(
    private readonly connection: SQLiteDBConnection,
    private readonly schema: DbSchema,
  ) {
    this.statements = new DbStatements(connection, false);
  }

  run(query: DbQuery): Promise<DbResult> {
    return this.enqueue(() => this.statements.run(query), READS.test(query.statement) ? 1 : READS_AT_ONCE);
  }

  runSet(queries: readonly DbQuery[]): Promise<void> {
    return this.enqueue(() => this.statements.runSet(queries));
  }

  runEach(queries: readonly DbQuery[]): Promise<void> {
    return this.enqueue(() => this.statements.runEach(queries));
  }

  afterCommit(publish: () => void): void {
    publish();
  }

  afterRollback(): void {}

  /**
   * Commits what the work writes through the transaction that it is given, or takes it back when the work or the
   * commit fails. All other statements wait for its end, also those that the work itself runs elsewhere.
   */
  transaction<T>(work: (transaction: DbTarget) => Promise<T>): Promise<T> {
    return this.enqueue(async () => {
      await this.connection.beginTransaction();
      const transaction = new DbTransaction(new DbStatements(this.connection, true));
      let result: T;
      try {
        result = await transaction.complete(work);
        await this.connection.commitTransaction();
      } catch (error) {
        // After a failed commit it may still be open, and would keep every later one from beginning.
        await this.connection
          .rollbackTransaction()
          .catch((failure: unknown) => console.warn('- transaction not rolled back', failure));
        transaction.takeBack();
        throw error;
      }
      transaction.publish();
      return result;
    });
  }

  private enqueue<T>(work: () => Promise<T>, places = READS_AT_ONCE): Promise<T> {
    return this.turns.runExclusive(async () => {
      await this.open();
      return work();
    }, places);
  }

  private async openNow(): Promise<void> {
    if (!(await this.connection.isDBOpen()).result) await this.connection.open();
    await upgradeSchema(this.connection, this.schema);
  }
}
