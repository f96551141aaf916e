import type { CapacitorSQLitePlugin, capSQLiteSet } from '@capacitor-community/sqlite';

export type SqlValue = string | number | bigint | null | Uint8Array;
export type SqlRow = Record<string, SqlValue>;

/**
 * Rows on their way between two threads. As one text the database itself makes them, and reading it takes a fraction of
 * what objects take.
 */
export interface PackedRows {
  columns: readonly string[];
  /** The JSON text of a list with the values of each row. */
  rows: string;
}

export function unpackRows({ columns, rows }: PackedRows): SqlRow[] {
  return (JSON.parse(rows) as SqlValue[][]).map((values) => {
    const row: SqlRow = {};
    for (let index = 0; index < columns.length; index++) row[columns[index] ?? ''] = values[index] ?? null;
    return row;
  });
}

/** One open database of an SQLite build that runs in this process. */
export interface SqlDriver<Rows = SqlRow[]> {
  /** Runs statements without values. */
  exec(sql: string): void;
  /** Runs one statement and gives its rows. */
  all(sql: string, values: SqlValue[]): Rows;
  /** Runs one statement that gives no rows. */
  run(sql: string, values: SqlValue[]): { changes: number; lastId: number };
  close(): void;
}

/** The calls of the phones' SQL plugin that the app uses. */
export type SqlitePlugin = Pick<
  CapacitorSQLitePlugin,
  | 'createConnection'
  | 'closeConnection'
  | 'open'
  | 'isDBOpen'
  | 'beginTransaction'
  | 'commitTransaction'
  | 'rollbackTransaction'
  | 'run'
  | 'executeSet'
  | 'query'
>;

interface Connection<Rows> {
  driver?: SqlDriver<Rows>;
  inTransaction: boolean;
}

/**
 * The phones' SQL plugin over an SQLite build of this process: in the browser inside the database worker, in
 * tests over the SQLite of the runtime. It keeps the plugin's traps too: a statement that asks for its own
 * transaction while one is open rolls the open one back.
 */
export class SqliteEngine<Rows = SqlRow[]> {
  private readonly connections = new Map<string, Connection<Rows>>();

  constructor(private readonly openDriver: (database: string) => SqlDriver<Rows>) {}

  async createConnection({ database = '' }): Promise<void> {
    if (this.connections.has(database)) throw new Error(`Connection ${database} already exists`);
    this.connections.set(database, { inTransaction: false });
  }

  async closeConnection({ database = '' }): Promise<void> {
    this.connection(database).driver?.close();
    this.connections.delete(database);
  }

  async open({ database = '' }): Promise<void> {
    this.connection(database).driver ??= this.openDriver(database);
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

  /** After a failure the transaction is still open. */
  async commitTransaction({ database = '' }): Promise<{ changes: { changes: number } }> {
    const connection = this.connectionInTransaction(database);
    this.driver(database).exec('COMMIT');
    connection.inTransaction = false;
    return { changes: { changes: 0 } };
  }

  async rollbackTransaction({ database = '' }): Promise<{ changes: { changes: number } }> {
    this.connectionInTransaction(database).inTransaction = false;
    this.driver(database).exec('ROLLBACK');
    return { changes: { changes: 0 } };
  }

  async query({
    database = '',
    statement = '',
    values = [],
  }: {
    database?: string;
    statement?: string;
    values?: unknown[];
  }): Promise<{ values: Rows }> {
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

  private write<T>(
    database: string,
    transaction: boolean,
    work: (driver: SqlDriver<Rows>) => T,
  ): { changes: T } {
    const driver = this.driver(database);
    if (!transaction) return { changes: work(driver) };
    const connection = this.connection(database);
    if (connection.inTransaction) {
      connection.inTransaction = false;
      driver.exec('ROLLBACK');
      throw new Error('Already in transaction');
    }
    return { changes: inTransaction(driver, () => work(driver)) };
  }

  private connectionInTransaction(database: string): Connection<Rows> {
    const connection = this.connection(database);
    if (!connection.inTransaction) throw new Error('No transaction active');
    return connection;
  }

  private connection(database: string): Connection<Rows> {
    const connection = this.connections.get(database);
    if (!connection) throw new Error(`No connection to ${database}: create it first`);
    return connection;
  }

  private driver(database: string): SqlDriver<Rows> {
    const { driver } = this.connection(database);
    if (!driver) throw new Error(`Database ${database} is not open`);
    return driver;
  }
}

function inTransaction<T>(driver: SqlDriver<unknown>, work: () => T): T {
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
function rollBackQuietly(driver: SqlDriver<unknown>): void {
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
