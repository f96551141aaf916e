import type {
  CapacitorSQLitePlugin,
  capSQLiteSet,
  capSQLiteVersionUpgrade,
} from '@capacitor-community/sqlite';

export type SqlValue = string | number | bigint | null | Uint8Array;
export type SqlRow = Record<string, SqlValue>;

/** One open database of an SQLite build that runs in this process. */
export interface SqlDriver {
  /** Runs statements without values. */
  exec(sql: string): void;
  /** Runs one statement and gives its rows. */
  all(sql: string, values: SqlValue[]): SqlRow[];
  /** Runs one statement that gives no rows. */
  run(sql: string, values: SqlValue[]): { changes: number; lastId: number };
  close(): void;
}

/** The calls of the phones' SQL plugin that the app uses. */
export type SqlitePlugin = Pick<
  CapacitorSQLitePlugin,
  | 'createConnection'
  | 'addUpgradeStatement'
  | 'open'
  | 'close'
  | 'isDBOpen'
  | 'beginTransaction'
  | 'commitTransaction'
  | 'rollbackTransaction'
  | 'isTransactionActive'
  | 'run'
  | 'executeSet'
  | 'query'
>;

interface Connection {
  version: number;
  driver?: SqlDriver;
  inTransaction: boolean;
}

/**
 * The phones' SQL plugin over an SQLite build of this process: in the browser inside the database worker, in
 * tests over the SQLite of the runtime. It keeps the plugin's traps too: a statement that asks for its own
 * transaction while one is open rolls the open one back.
 */
export class SqliteEngine implements SqlitePlugin {
  private readonly connections = new Map<string, Connection>();
  private readonly upgrades = new Map<string, capSQLiteVersionUpgrade[]>();

  constructor(private readonly openDriver: (database: string) => SqlDriver) {}

  async addUpgradeStatement({ database = '', upgrade = [] }): Promise<void> {
    this.upgrades.set(database, upgrade);
  }

  async createConnection({ database = '', version = 1 }): Promise<void> {
    this.connections.set(database, { version, inTransaction: false });
  }

  async open({ database = '' }): Promise<void> {
    const connection = this.connection(database);
    if (connection.driver) return;
    const driver = this.openDriver(database);
    try {
      this.upgrade(driver, this.upgrades.get(database) ?? [], connection.version);
    } catch (error) {
      driver.close();
      throw error;
    }
    connection.driver = driver;
  }

  async close({ database = '' }): Promise<void> {
    const connection = this.connection(database);
    connection.driver?.close();
    connection.driver = undefined;
    connection.inTransaction = false;
  }

  async isDBOpen({ database = '' }): Promise<{ result: boolean }> {
    return { result: this.connection(database).driver !== undefined };
  }

  async beginTransaction({ database = '' }): Promise<{ changes: { changes: number } }> {
    const connection = this.connection(database);
    if (connection.inTransaction) throw new Error('Already in transaction');
    this.driver(database).exec('BEGIN IMMEDIATE');
    connection.inTransaction = true;
    return { changes: { changes: 0 } };
  }

  async commitTransaction({ database = '' }): Promise<{ changes: { changes: number } }> {
    return this.endTransaction(database, 'COMMIT');
  }

  async rollbackTransaction({ database = '' }): Promise<{ changes: { changes: number } }> {
    return this.endTransaction(database, 'ROLLBACK');
  }

  async isTransactionActive({ database = '' }): Promise<{ result: boolean }> {
    return { result: this.connection(database).inTransaction };
  }

  async query({
    database = '',
    statement = '',
    values = [],
  }: {
    database?: string;
    statement?: string;
    values?: unknown[];
  }): Promise<{ values: SqlRow[] }> {
    return { values: this.driver(database).all(statement, values.map(toSqlValue)) };
  }

  async run({
    database = '',
    statement = '',
    values = [],
    transaction = true,
  }: {
    database?: string;
    statement?: string;
    values?: unknown[];
    transaction?: boolean;
  }): Promise<{ changes: { changes: number; lastId: number } }> {
    return this.write(database, transaction, (driver) => driver.run(statement, values.map(toSqlValue)));
  }

  async executeSet({
    database = '',
    set = [],
    transaction = true,
  }: {
    database?: string;
    set?: capSQLiteSet[];
    transaction?: boolean;
  }): Promise<{ changes: { changes: number; lastId: number } }> {
    return this.write(database, transaction, (driver) => {
      const total = { changes: 0, lastId: 0 };
      for (const { statement = '', values = [] } of set) {
        const { changes, lastId } = driver.run(statement, (values as unknown[]).map(toSqlValue));
        total.changes += changes;
        total.lastId = lastId;
      }
      return total;
    });
  }

  private upgrade(driver: SqlDriver, upgrades: capSQLiteVersionUpgrade[], version: number): void {
    const stored = Number(driver.all('PRAGMA user_version', [])[0]?.['user_version'] ?? 0);
    const due = upgrades.filter(({ toVersion }) => toVersion > stored && toVersion <= version);
    for (const { toVersion, statements } of due.sort((a, b) => a.toVersion - b.toVersion))
      inTransaction(driver, () => {
        statements.forEach((statement) => driver.exec(statement));
        driver.exec(`PRAGMA user_version = ${toVersion}`);
      });
    if (stored < version) driver.exec(`PRAGMA user_version = ${version}`);
  }

  private write<T>(database: string, transaction: boolean, work: (driver: SqlDriver) => T): { changes: T } {
    const driver = this.driver(database);
    if (!transaction) return { changes: work(driver) };
    if (this.connection(database).inTransaction) {
      this.endTransaction(database, 'ROLLBACK');
      throw new Error('Already in transaction');
    }
    return { changes: inTransaction(driver, () => work(driver)) };
  }

  private endTransaction(database: string, how: 'COMMIT' | 'ROLLBACK'): { changes: { changes: number } } {
    const connection = this.connection(database);
    if (!connection.inTransaction) throw new Error('No transaction active');
    // SQLite keeps the transaction open when a commit fails; like on the phones it is over then.
    connection.inTransaction = false;
    const driver = this.driver(database);
    try {
      driver.exec(how);
    } catch (error) {
      if (how === 'COMMIT') rollBackQuietly(driver);
      throw error;
    }
    return { changes: { changes: 0 } };
  }

  private connection(database: string): Connection {
    const connection = this.connections.get(database);
    if (!connection) throw new Error(`No connection to ${database}: create it first`);
    return connection;
  }

  private driver(database: string): SqlDriver {
    const { driver } = this.connection(database);
    if (!driver) throw new Error(`Database ${database} is not open`);
    return driver;
  }
}

function inTransaction<T>(driver: SqlDriver, work: () => T): T {
  driver.exec('BEGIN IMMEDIATE');
  try {
    const result = work();
    driver.exec('COMMIT');
    return result;
  } catch (error) {
    rollBackQuietly(driver);
    throw error;
  }
}

/** SQLite may have rolled back on its own, after a full disk for example. */
function rollBackQuietly(driver: SqlDriver): void {
  try {
    driver.exec('ROLLBACK');
  } catch {
    return;
  }
}

function toSqlValue(value: unknown): SqlValue {
  if (value === undefined || value === null) return null;
  if (typeof value === 'boolean') return value ? 1 : 0;
  if (typeof value === 'string' || typeof value === 'number' || typeof value === 'bigint') return value;
  if (value instanceof Uint8Array) return value;
  throw new Error('Only texts, numbers, booleans and bytes can be stored: turn objects into JSON text first');
}
