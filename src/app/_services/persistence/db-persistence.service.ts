import { SQLiteService } from '../../_platform/sqlite/sqlite.service';
import { sharedAttempt } from '../../_util/functions/shared-attempt';
import { LoggingDbTableDefinition } from '../logging/logging-db-table-definition';
import { AppConfig } from './app-config';
import { DbConnection } from './db-connection';
import { DbQuery, DbResult } from './db-query';
import { DbSchema } from './db-schema';
import { DbTableDefinition } from './db-table-definition';

export const DB_VERSION_NUMBER = 21;
export const LOGGER_DATABASE_NAME = 'logging.db';
export const LOG_VERSION_NUMBER = 1;

/** The part of the toolkit's platform service that the set-up needs. */
export interface PlatformReady {
  ready(): Promise<unknown>;
}

interface Connections {
  kez: DbConnection;
  log: DbConnection;
}

/**
 * Opens and upgrades the app's databases and runs statements on them. Its diagnostics go to the console only,
 * since the persistent log itself is stored through it; a failed commit is handed to `onCommitFailed`, which
 * the log sets.
 */
export class DbPersistenceService {
  onCommitFailed?: (error: unknown) => void;

  private readonly connect = sharedAttempt(() =>
    this.initializeDb().catch((error: unknown) => {
      console.error('- databases could not be set up', error);
      throw error;
    }),
  );

  constructor(
    private readonly platform: PlatformReady,
    private readonly sqlite: SQLiteService,
    private readonly tables: readonly DbTableDefinition[],
    private readonly logTable: LoggingDbTableDefinition,
  ) {
    // Whoever asks for a connection gets the failure; until then it is nobody's unhandled rejection.
    this.connect().catch(() => undefined);
  }

  async getKezDb(): Promise<DbConnection> {
    return (await this.connect()).kez;
  }

  async getLogDb(): Promise<DbConnection> {
    return (await this.connect()).log;
  }

  async isTransactionActive(db: DbConnection): Promise<boolean> {
    return db.isTransactionActive().catch(() => false);
  }

  /** Gives whether the caller has opened it and has to end it. */
  async startTransaction(db: DbConnection, isPrivate = false): Promise<boolean> {
    console.log('TRANSACTION BEGIN');
    return db.begin(isPrivate).catch((error: unknown) => {
      console.warn('- transaction not begun', error);
      return false;
    });
  }

  async finishTransaction(db: DbConnection): Promise<void> {
    console.log('TRANSACTION END');
    await db.commit().catch((error: unknown) => {
      console.error('- could not commit a transaction', error);
      this.onCommitFailed?.(error);
    });
  }

  async rollbackTransaction(db: DbConnection): Promise<void> {
    console.log('TRANSACTION ROLLBACK');
    await db.rollback().catch((error: unknown) => console.warn('- transaction not rolled back', error));
  }

  async executeQuery(db: DbConnection | undefined, query: DbQuery): Promise<DbResult | undefined> {
    if (!db) return noConnection();
    return db.run(query);
  }

  /**
   * Like `executeQuery`, for what a screen writes together with other things: belongs to the screen's transaction,
   * but never to the private one of a service that happens to save at that moment.
   */
  async executeQueryShared(db: DbConnection | undefined, query: DbQuery): Promise<DbResult | undefined> {
    if (!db) return noConnection();
    return db.runShared(query);
  }

  /** Like `executeQuery`, for readers that must not see what a screen's open transaction may still take back. */
  async executeQueryApart(db: DbConnection | undefined, query: DbQuery): Promise<DbResult | undefined> {
    if (!db) return noConnection();
    return db.runApart(query);
  }

  /** All or nothing, or part of the transaction that the caller has open. */
  async executeBatch(db: DbConnection | undefined, queries: readonly DbQuery[]): Promise<void> {
    if (!db) return noConnection();
    if (queries.length) await db.runSet(queries);
  }

  /** Like `executeBatch`, for writers that must not become part of a transaction that a screen has open. */
  async executeBatchApart(db: DbConnection | undefined, queries: readonly DbQuery[]): Promise<void> {
    if (!db) return noConnection();
    if (queries.length) await db.runSetApart(queries);
  }

  /** Runs what can be run, then fails with the messages of all that failed. */
  async executeQueries(db: DbConnection | undefined, queries: readonly DbQuery[]): Promise<void> {
    if (!db) return noConnection();
    await db.runEach(queries);
  }

  /** Empties a table of the main database, whatever connection is given. */
  async truncateTable(db: DbConnection | undefined, tableName: string): Promise<DbResult | undefined> {
    if (!db) return noConnection();
    return this.executeQuery(await this.getKezDb(), {
      statement: `DELETE FROM ${tableName}`,
      parameters: [],
    });
  }

  private async initializeDb(): Promise<Connections> {
    await this.platform.ready();
    if (!this.sqlite.isWeb) await this.migrateOlderFiles();
    return {
      kez: await this.connectTo(AppConfig.DATABASE_NAME, { version: DB_VERSION_NUMBER, tables: this.tables }),
      log: await this.connectTo(LOGGER_DATABASE_NAME, {
        version: LOG_VERSION_NUMBER,
        tables: [this.logTable],
      }),
    };
  }

  private async connectTo(name: string, schema: DbSchema): Promise<DbConnection> {
    // A phone keeps the connections of a page that was loaded anew, and refuses a second one.
    await this.sqlite.closeConnection(name, false).catch(() => undefined);
    console.log('- connect to', name, 'version', schema.version);
    const connection = await this.sqlite.createConnection(
      name,
      false,
      'no-encryption',
      schema.version,
      false,
    );
    return new DbConnection(connection, schema);
  }

  /** The app's earlier SQL plugin kept its files elsewhere, with ".db" once more behind the name. */
  private async migrateOlderFiles(): Promise<void> {
    const folder = this.sqlite.isAndroid ? 'databases' : 'default';
    // The plugin fails in place of giving an empty list, so this is the normal case on a new phone.
    const { values } = await this.sqlite.getMigratableDbList(folder).catch((error: unknown) => {
      console.log('- no databases to migrate', error);
      return { values: [] };
    });
    console.log('- migratable databases', values);
    if (!values?.length) return;
    const names = [AppConfig.DATABASE_NAME, LOGGER_DATABASE_NAME].map((name) => `${name}.db`);
    await this.sqlite.addSQLiteSuffix(folder, names);
    await this.sqlite.deleteOldDatabases(folder, names);
  }
}

function noConnection(): undefined {
  console.warn('- no database connection, nothing done');
  return undefined;
}
