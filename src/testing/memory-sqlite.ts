import { SQLiteConnection } from '@capacitor-community/sqlite';
import { DatabaseSync } from 'node:sqlite';
import { BehaviorSubject } from 'rxjs';
import { SqlDriver, SqliteEngine, SqlRow, SqlValue } from '../app/_platform/sqlite/sqlite-engine';

/** SQLite files of one test: a second engine over the same store finds them as a restarted app would. */
export class DatabaseFiles {
  private readonly files = new Map<string, DatabaseSync>();
  private readonly committed = new Map<string, Uint8Array>();

  /** Without what an open transaction has written: the next app would not find it. */
  get contents(): ReadonlyMap<string, Uint8Array> {
    for (const [name, file] of this.files)
      if (!file.isTransaction) this.committed.set(name, file.serialize());
    return new Map(this.committed);
  }

  set contents(contents: ReadonlyMap<string, Uint8Array>) {
    for (const [name, content] of contents) {
      const file = new DatabaseSync(':memory:');
      file.deserialize(content);
      this.files.set(name, file);
    }
  }

  open(name: string): DatabaseSync {
    let file = this.files.get(name);
    if (!file) this.files.set(name, (file = new DatabaseSync(':memory:')));
    return file;
  }
}

class NodeDriver implements SqlDriver {
  constructor(private readonly db: DatabaseSync) {
    // What a killed app left open is rolled back when the file is opened again.
    if (db.isTransaction) db.exec('ROLLBACK');
  }

  exec(sql: string): void {
    this.db.exec(sql);
  }

  all(sql: string, values: SqlValue[]): SqlRow[] {
    return this.db
      .prepare(sql)
      .all(...values)
      .map((row) => ({ ...row }));
  }

  run(sql: string, values: SqlValue[]): { changes: number; lastId: number } {
    const { changes, lastInsertRowid } = this.db.prepare(sql).run(...values);
    return { changes: Number(changes), lastId: Number(lastInsertRowid) };
  }

  close(): void {
    return;
  }
}

/** The app's SQL connection manager over SQLite in memory. */
export class MemorySQLiteService extends SQLiteConnection {
  readonly isWeb = true;
  readonly isAndroid = false;
  readonly isOpenElsewhere$ = new BehaviorSubject(false);
  readonly isSupported = true;
  readonly claimDatabases = () => Promise.resolve();
  readonly engine: SqliteEngine;

  /** `wrap` lets a test stand between the app and the engine. */
  constructor(files = new DatabaseFiles(), wrap = (engine: SqliteEngine) => engine) {
    const engine = wrap(new SqliteEngine((name) => new NodeDriver(files.open(name))));
    super(engine);
    this.engine = engine;
  }
}
