import { DatabaseFiles, MemorySQLiteService } from '../../../testing/memory-sqlite';
import { LoggingDbTableDefinition } from '../logging/logging-db-table-definition';
import { DbPersistenceService } from './db-persistence.service';
import { DbQuery } from './db-query';
import { DbTableDefinition } from './db-table-definition';

class PlacesTable extends DbTableDefinition {
  readonly tableName = 'places';
  readonly tableStructure = '(id INTEGER PRIMARY KEY, name TEXT NOT NULL);';
  override readonly updateStatements = new Map([
    [18, ['ALTER TABLE places ADD COLUMN city TEXT', "UPDATE places SET city = 'unknown'"]],
    [20, ['ALTER TABLE places ADD COLUMN vip BOOLEAN']],
  ]);
}

function start(files = new DatabaseFiles(), sqlite = new MemorySQLiteService(files)) {
  return new DbPersistenceService(
    { ready: () => Promise.resolve() },
    sqlite,
    [new PlacesTable()],
    new LoggingDbTableDefinition(),
  );
}

const insert = (id: number, name: string | null = `place ${id}`): DbQuery => ({
  statement: 'INSERT INTO places (id, name) VALUES (?, ?)',
  parameters: [id, name],
});

async function ids(persistence: DbPersistenceService): Promise<unknown[]> {
  const result = await persistence.executeQuery(await persistence.getKezDb(), {
    statement: 'SELECT id FROM places',
  });
  return result?.values.map((row) => row['id']) ?? [];
}

describe('DbPersistenceService', () => {
  beforeEach(() => {
    vi.spyOn(console, 'log').mockReturnValue();
    vi.spyOn(console, 'warn').mockReturnValue();
    vi.spyOn(console, 'error').mockReturnValue();
  });
  afterEach(() => vi.restoreAllMocks());

  it.each([1, 17, 18, 21])('upgrades a database stored at version %i without loss', async (version) => {
    const files = new DatabaseFiles();
    const stored = files.open('kez');
    stored.exec('CREATE TABLE places (id INTEGER PRIMARY KEY, name TEXT NOT NULL)');
    if (version >= 18) stored.exec('ALTER TABLE places ADD COLUMN city TEXT');
    if (version >= 20) stored.exec('ALTER TABLE places ADD COLUMN vip BOOLEAN');
    stored.exec(`INSERT INTO places (id, name) VALUES (1, 'Depot'); PRAGMA user_version = ${version}`);

    const persistence = start(files);
    const result = await persistence.executeQuery(await persistence.getKezDb(), {
      statement: 'SELECT * FROM places',
    });
    expect(result?.values).toEqual([
      { id: 1, name: 'Depot', city: version < 18 ? 'unknown' : null, vip: null },
    ]);
    expect(stored.prepare('PRAGMA user_version').get()).toEqual({ user_version: 21 });
  });

  it.each([17, 19, 21])('adds a whole table that a database of version %i lacks', async (version) => {
    const files = new DatabaseFiles();
    files.open('kez').exec(`CREATE TABLE others (id INTEGER); PRAGMA user_version = ${version}`);
    const persistence = start(files);
    const db = await persistence.getKezDb();
    await persistence.executeBatch(db, [
      {
        statement: "INSERT INTO places (id, name, city, vip) VALUES (1, 'Depot', 'Chur', ?)",
        parameters: [true],
      },
    ]);
    expect(await ids(persistence)).toEqual([1]);
  });

  it.each(['UPDATE places', 'PRAGMA user_version = 18'])(
    'finishes an upgrade that was cut off before "%s"',
    async (next) => {
      const files = new DatabaseFiles();
      const stored = files.open('kez');
      stored.exec(
        "CREATE TABLE places (id INTEGER PRIMARY KEY, name TEXT NOT NULL); INSERT INTO places VALUES (1, 'Depot')",
      );
      stored.exec('PRAGMA user_version = 17');
      const prepare = stored.prepare.bind(stored);
      const killed = vi.spyOn(stored, 'prepare').mockImplementation((sql) => {
        if (sql.startsWith(next)) throw new Error('killed');
        return prepare(sql);
      });
      const persistence = start(files);
      await expect(ids(persistence)).rejects.toThrow('killed');
      killed.mockRestore();
      expect(await ids(start(files))).toEqual([1]);
      // Nor does the same start go on with half an upgrade.
      expect(await ids(persistence)).toEqual([1]);
    },
  );

  it('connects again after the page was loaded anew or a start failed half-way', async () => {
    const sqlite = new MemorySQLiteService();
    const persistence = start(undefined, sqlite);
    await persistence.executeBatch(await persistence.getKezDb(), [insert(1)]);
    await persistence.startTransaction(await persistence.getKezDb());
    expect(await ids(start(undefined, sqlite))).toEqual([1]);
  });

  it('keeps nothing of a batch with a failing statement', async () => {
    const persistence = start();
    const db = await persistence.getKezDb();
    await expect(persistence.executeBatch(db, [insert(1), insert(2, null), insert(3)])).rejects.toThrow(
      'NOT NULL',
    );
    expect(await ids(persistence)).toEqual([]);
  });

  it('makes a batch part of the open transaction, which a rollback undoes', async () => {
    const persistence = start();
    const db = await persistence.getKezDb();
    await persistence.startTransaction(db);
    await expect(persistence.executeBatch(db, [insert(1), insert(2, null), insert(3)])).rejects.toThrow(
      'NOT NULL',
    );
    expect(await ids(persistence)).toEqual([1, 3]);
    await persistence.rollbackTransaction(db);
    expect(await ids(persistence)).toEqual([]);
  });

  it('goes on after failures in executeQueries and reports them all', async () => {
    const persistence = start();
    const db = await persistence.getKezDb();
    const failure = persistence.executeQueries(db, [insert(1, null), insert(2), insert(2)]);
    await expect(failure).rejects.toThrow(/NOT NULL.*, .*UNIQUE/);
    expect(await ids(persistence)).toEqual([2]);
  });

  it('lets a separate writer wait for the end of an open transaction', async () => {
    const persistence = start();
    const db = await persistence.getKezDb();
    await persistence.startTransaction(db);
    const apart = persistence.executeBatchApart(db, [insert(9)]);
    await persistence.executeBatch(db, [insert(1)]);
    await persistence.rollbackTransaction(db);
    await apart;
    expect(await ids(persistence)).toEqual([9]);
  });

  it('keeps what a screen writes out of the private transaction of a service', async () => {
    const persistence = start();
    const db = await persistence.getKezDb();
    await persistence.startTransaction(db, true);
    const screen = persistence
      .startTransaction(db)
      .then(() => persistence.executeQueryShared(db, insert(9)))
      .then(() => persistence.finishTransaction(db));
    await persistence.executeBatch(db, [insert(1)]);
    await persistence.rollbackTransaction(db);
    await screen;
    expect(await ids(persistence)).toEqual([9]);
  });

  it('hands a failed commit to the log and goes on', async () => {
    const persistence = start();
    const db = await persistence.getKezDb();
    persistence.onCommitFailed = vi.fn();
    const reference = 'CREATE TABLE visits (place INTEGER REFERENCES places DEFERRABLE INITIALLY DEFERRED)';
    await persistence.executeBatch(db, [{ statement: reference }]);
    await persistence.startTransaction(db);
    await persistence.executeBatch(db, [{ statement: 'INSERT INTO visits VALUES (5)' }]);
    await persistence.finishTransaction(db);
    expect(persistence.onCommitFailed).toHaveBeenCalledOnce();
    await persistence.executeBatch(db, [insert(1)]);
    expect(await ids(persistence)).toEqual([1]);
  });

  it('leaves the end of a transaction to the one of two callers who opened it', async () => {
    const persistence = start();
    const db = await persistence.getKezDb();
    expect(await Promise.all([persistence.startTransaction(db), persistence.startTransaction(db)])).toEqual([
      true,
      false,
    ]);
  });

  it('starts on a phone that has no older databases to take over', async () => {
    const sqlite = Object.assign(new MemorySQLiteService(), { isWeb: false });
    vi.spyOn(sqlite, 'getMigratableDbList').mockRejectedValue(new Error('No databases available '));
    expect(await ids(start(undefined, sqlite))).toEqual([]);
  });

  it('deletes no older database that it could not copy', async () => {
    const sqlite = Object.assign(new MemorySQLiteService(), { isWeb: false });
    vi.spyOn(sqlite, 'getMigratableDbList').mockResolvedValue({ values: ['kez.db.db'] });
    vi.spyOn(sqlite, 'addSQLiteSuffix').mockRejectedValue(new Error('no space'));
    const remove = vi.spyOn(sqlite, 'deleteOldDatabases').mockResolvedValue();
    await expect(start(undefined, sqlite).getKezDb()).rejects.toThrow('no space');
    expect(remove).not.toHaveBeenCalled();
  });

  it('fails whoever waits for a connection when the set-up fails', async () => {
    const sqlite = new MemorySQLiteService();
    vi.spyOn(sqlite, 'createConnection').mockRejectedValue(new Error('no space'));
    await expect(start(undefined, sqlite).getKezDb()).rejects.toThrow('no space');
  });
});
