import { SQLiteService } from '../../_platform/sqlite/sqlite.service';
import { sharedAttempt } from '../../_util/functions/shared-attempt';
import { LoggingDbTableDefinition } from '../logging/logging-db-table-definition';
import { AppConfig } from './app-config';
import { DbConnection } from './db-connection';
import { DbQuery, DbResult } from './db-query';
import { DbSchema } from './db-schema';
import { DbTableDefinition } from './db-table-definition';
import { takeOverEarlierDatabases } from './earlier-databases';
import type { DbTarget } from './db-target';

export const DB_VERSION_NUMBER = 25;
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
  /** So many records of the server could not be stored since the start of the app. The log names them. */
  lostRecords = 0;
  /** So many stored ones could not be read, which a synchronisation brings back. */
  unreadableRecords = 0;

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

  /**
   * All or nothing, in the main database: commits what the work runs on the target that it is given. Everybody else
   * waits meanwhile, so the work must be short and must pass the target on to whatever it calls. With `within`
   * it becomes part of a transaction that the caller has open.
   * @throws what the work throws, or what kept the database from committing; then nothing is stored
   */
  async transaction<T>(work: (transaction: DbTarget) => Promise<T>, within?: DbTarget): Promise<T> {
    return within ? work(within) : (await this.getKezDb()).transaction(work);
  }

  async executeQuery(db: DbTarget | undefined, query: DbQuery): Promise<DbResult | undefined> {
    if (!db) return noConnection();
    return db.run(query);
  }

  /** All or nothing, or part of the transaction that the caller hands over. */
  async executeBatch(db: DbTarget | undefined, queries: readonly DbQuery[]): Promise<void> {
    if (!db) return noConnection();
    if (queries.length) await db.runSet(queries);
  }

  /** Runs what can be run, then fails with the messages of all that failed. */
  async executeQueries(db: DbTarget | undefined, queries: readonly DbQuery[]): Promise<void> {
    if (!db) return noConnection();
    await db.runEach(queries);
  }

  /** Empties a table of the main database, whatever target is given, except for a transaction. */
  async truncateTable(db: DbTarget | undefined, tableName: string): Promise<DbResult | undefined> {
    if (!db) return noConnection();
    const target = db instanceof DbConnection ? await this.getKezDb() : db;
    return this.executeQuery(target, { statement: `DELETE FROM ${tableName}`, parameters: [] });
  }

  private async initializeDb(): Promise<Connections> {
    await this.platform.ready();
    if (!this.sqlite.isWeb)
      await takeOverEarlierDatabases(this.sqlite, [AppConfig.DATABASE_NAME, LOGGER_DATABASE_NAME]);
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
}

function noConnection(): undefined {
  console.warn('- no database connection, nothing done');
  return undefined;
}
