import sqlite3InitModule, {
  type Database,
  type PreparedStatement,
  type SAHPoolUtil,
} from '@sqlite.org/sqlite-wasm';
import { messageOf } from '../../_util/functions/error-details';
import { PackedRows, SqlDriver, SqliteEngine, SqlValue } from './sqlite-engine';
import type { SqliteReply, SqliteRequest, SqliteStart } from './sqlite-messages';

const MAX_PREPARED = 100;

/** Keeps statements prepared, since a download runs the same insert thousands of times. */
class WasmDriver implements SqlDriver<PackedRows> {
  private readonly prepared = new Map<string, PreparedStatement>();
  private readonly columns = new Map<string, readonly string[]>();

  constructor(private readonly db: Database) {}

  exec(sql: string): void {
    this.db.exec(sql);
  }

  all(sql: string, values: SqlValue[]): PackedRows {
    const columns = this.columnsOf(sql);
    if (!QUERY.test(sql)) return { columns, rows: JSON.stringify(this.db.selectArrays(sql, values)) };
    const statement = this.prepare(packed(sql, columns.length));
    try {
      if (values.length) statement.bind(values);
      statement.step();
      return { columns, rows: statement.getString(0) ?? '[]' };
    } finally {
      statement.reset(true);
    }
  }

  run(sql: string, values: SqlValue[]): { changes: number; lastId: number } {
    const statement = this.prepare(sql);
    try {
      if (values.length) statement.bind(values);
      statement.step();
    } finally {
      statement.reset(true);
    }
    return {
      changes: this.db.changes(),
      lastId: Number(sqlite3.capi.sqlite3_last_insert_rowid(this.db.pointer ?? 0)),
    };
  }

  close(): void {
    this.forget();
    this.db.close();
  }

  private prepare(sql: string): PreparedStatement {
    const known = this.prepared.get(sql);
    if (known) return known;
    if (this.prepared.size >= MAX_PREPARED) this.forget();
    const statement = this.db.prepare(sql);
    this.prepared.set(sql, statement);
    return statement;
  }

  private columnsOf(sql: string): readonly string[] {
    const known = this.columns.get(sql);
    if (known) return known;
    const statement = this.db.prepare(sql);
    const columns = statement.columnCount ? statement.getColumnNames() : [];
    statement.finalize();
    this.columns.set(sql, columns);
    return columns;
  }

  private forget(): void {
    for (const statement of this.prepared.values()) statement.finalize();
    this.prepared.clear();
    this.columns.clear();
  }
}

const QUERY = /^\s*(SELECT|WITH)\b/i;

/** Gives all rows as one text. The script interface of SQLite reads them value by value, which each start would feel. */
function packed(query: string, columnCount: number): string {
  const columns = Array.from({ length: columnCount }, (_, index) => `c${index}`).join();
  return `WITH packed(${columns}) AS (${query}) SELECT json_group_array(json_array(${columns})) FROM packed`;
}

const POOL_OPTIONS = {
  name: 'kez',
  initialCapacity: 8,
  forceReinitIfPreviouslyFailed: true,
  // Without this a failed start deletes every database.
  preserveOnInitFailure: true,
};

/** The file handles of a page that was just closed or killed can stay locked for a moment. */
async function openPool(): Promise<SAHPoolUtil> {
  for (let attempt = 1; ; attempt++) {
    try {
      return await sqlite3.installOpfsSAHPoolVfs(POOL_OPTIONS);
    } catch (error) {
      if (attempt === 20) throw error;
      await new Promise((resolve) => setTimeout(resolve, 100));
    }
  }
}

// The other file systems need headers that the app's server does not send, and cost time to find that out.
Object.assign(self, { sqlite3ApiConfig: { disable: { vfs: { opfs: true, 'opfs-wl': true } } } });

/** WebKit tells the page nothing of what fails here, so the worker itself does. */
async function orReport<T>(step: Promise<T>): Promise<T> {
  try {
    return await step;
  } catch (error) {
    self.postMessage({ error: messageOf(error) ?? String(error) } satisfies SqliteStart);
    throw error;
  }
}

const mayOpen = new Promise((resolve) => self.addEventListener('message', resolve, { once: true }));
const sqlite3 = await orReport(sqlite3InitModule());
await mayOpen;
const pool = await orReport(openPool());
const engine = new SqliteEngine((database) => {
  const db = new pool.OpfsSAHPoolDb(`/${database}`);
  // Each page is one call to the browser's file system, which costs more than what it writes: downloads are
  // stored four times as fast as with pages of 4 kB. Has an effect on new databases only.
  db.exec('PRAGMA page_size = 32768');
  return new WasmDriver(db);
});

self.onmessage = ({ data }: MessageEvent<SqliteRequest>) => {
  const { id, method, options } = data;
  const answer = (reply: SqliteReply) => self.postMessage(reply);
  (engine[method] as (options: SqliteRequest['options']) => Promise<unknown>)(options).then(
    (result) => answer({ id, result }),
    (error: unknown) => answer({ id, error: messageOf(error) ?? String(error) }),
  );
};
self.postMessage({} satisfies SqliteStart);
