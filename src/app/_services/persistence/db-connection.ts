import type { SQLiteDBConnection } from '@capacitor-community/sqlite';
import { Mutex } from 'async-mutex';
import { messageOf } from '../../_util/functions/error-details';
import { sharedAttempt } from '../../_util/functions/shared-attempt';
import { DbQuery, DbResult, DbRow } from './db-query';
import { DbSchema, upgradeSchema } from './db-schema';

const READS = /^\s*(SELECT|PRAGMA|WITH)\b/i;

interface OpenTransaction {
  /** Of a service that saves, not of a screen: what the user does must not become part of it. */
  isPrivate: boolean;
  ended: Promise<void>;
  end: () => void;
}

/**
 * The one way to a database. All its statements run one after another: on Android a statement that starts
 * while another one's transaction is open rolls that transaction back.
 */
export class DbConnection {
  private readonly turns = new Mutex();
  private readonly open = sharedAttempt(() => this.openNow());
  private transaction?: OpenTransaction;

  constructor(
    private readonly connection: SQLiteDBConnection,
    private readonly schema: DbSchema,
  ) {}

  run({ statement, parameters }: DbQuery): Promise<DbResult> {
    return this.enqueue(() => this.runNow({ statement, parameters }));
  }

  /** Inside the open transaction if there is one, else all or nothing. */
  async runSet(queries: readonly DbQuery[]): Promise<void> {
    await this.enqueue(async () => {
      if (this.transaction) await this.runEachNow(queries);
      else await this.runSetNow(queries);
    });
  }

  /** One by one, going on after failures. */
  async runEach(queries: readonly DbQuery[]): Promise<void> {
    await this.enqueue(() => this.runEachNow(queries));
  }

  /** All or nothing, and never part of somebody else's transaction: waits until an open one has ended. */
  runSetApart(queries: readonly DbQuery[]): Promise<void> {
    return this.apart(() => this.runSetNow(queries));
  }

  /** Part of an open transaction, except of a private one: waits until that has ended. */
  runShared(query: DbQuery): Promise<DbResult> {
    return this.apart(
      () => this.runNow(query),
      ({ isPrivate }) => isPrivate,
    );
  }

  /** Sees nothing that an open transaction may still take back: waits until it has ended. */
  runApart(query: DbQuery): Promise<DbResult> {
    return this.apart(() => this.runNow(query));
  }

  /** Not told of a private one, which whoever begins a transaction for a screen waits for. */
  isTransactionActive(): Promise<boolean> {
    return this.enqueue(async () => this.transaction?.isPrivate === false);
  }

  /** False when a transaction is open already: whoever opened it ends it. */
  begin(isPrivate = false): Promise<boolean> {
    return this.apart(
      async () => {
        if (this.transaction) return false;
        await this.connection.beginTransaction();
        let end = (): void => undefined;
        const ended = new Promise<void>((resolve) => (end = resolve));
        this.transaction = { isPrivate, ended, end };
        return true;
      },
      (open) => open.isPrivate && !isPrivate,
    );
  }

  commit(): Promise<void> {
    return this.endTransaction(async () => {
      try {
        await this.connection.commitTransaction();
      } catch (error) {
        // It may still be open, and would keep every later one from beginning.
        await this.connection.rollbackTransaction().catch(() => undefined);
        throw error;
      }
    });
  }

  rollback(): Promise<void> {
    return this.endTransaction(() => this.connection.rollbackTransaction());
  }

  private async apart<T>(
    work: () => Promise<T>,
    isAvoided: (transaction: OpenTransaction) => boolean = () => true,
  ): Promise<T> {
    const mustWait = () => this.transaction !== undefined && isAvoided(this.transaction);
    for (;;) {
      if (mustWait()) await this.transaction?.ended;
      const done = await this.enqueue(async () => (mustWait() ? undefined : { result: await work() }));
      if (done) return done.result;
    }
  }

  private endTransaction(how: () => Promise<unknown>): Promise<void> {
    return this.enqueue(async () => {
      try {
        await how();
      } finally {
        this.transaction?.end();
        this.transaction = undefined;
      }
    });
  }

  private async runNow({ statement, parameters }: DbQuery): Promise<DbResult> {
    const values = parameters && bindable(parameters);
    if (READS.test(statement))
      return {
        values: ((await this.connection.query(statement, values)).values as DbRow[] | undefined) ?? [],
      };
    const { changes } = await this.connection.run(statement, values, !this.transaction);
    return { values: [], lastId: changes?.lastId };
  }

  private async runSetNow(queries: readonly DbQuery[]): Promise<void> {
    const set = queries.map(({ statement, parameters = [] }) => ({
      statement,
      values: bindable(parameters),
    }));
    await this.connection.executeSet(set);
  }

  private async runEachNow(queries: readonly DbQuery[]): Promise<void> {
    const messages: string[] = [];
    for (const query of queries)
      try {
        await this.runNow(query);
      } catch (error) {
        console.warn('- could not run', query.statement, error);
        messages.push(messageOf(error) ?? String(error));
      }
    if (messages.length) throw new Error(messages.join(', '));
  }

  private enqueue<T>(work: () => Promise<T>): Promise<T> {
    return this.turns.runExclusive(async () => {
      await this.open();
      return work();
    });
  }

  private async openNow(): Promise<void> {
    if (!(await this.connection.isDBOpen()).result) await this.connection.open();
    await upgradeSchema(this.connection, this.schema);
  }
}

function bindable(parameters: readonly unknown[]): unknown[] {
  return parameters.map((value) => value ?? null);
}
