/*
 * Runs the persistence service against an SQLite database in memory. The first tests prepare a
 * stored database at some version, start a service over the same files and look at what the
 * upgrade made of it. The others check what batches, transactions and parallel reads leave behind,
 * mostly by listing the ids in one small table. Opening and upgrading happen with the first
 * statement, so a test that wants them out of the way has to run one beforehand.
 */
import { DatabaseFiles, MemorySQLiteService } from '../../../testing/memory-sqlite';
import { LoggingDbTableDefinition } from '../logging/logging-db-table-definition';
import { DB_VERSION_NUMBER, DbPersistenceService } from './db-persistence.service';
import { DbQuery } from './db-query';
import { DbTableDefinition } from './db-table-definition';
import type { DbTarget } from './db-target';
import { TABLE_DEFINITIONS } from './persistence.module';

/**
 * Its updates belong to versions 18 and 20, so a database stored at 17 needs both, one at 18 or 19
 * only the second, and one at 21 neither.
 */
class PlacesTable extends DbTableDefinition {
  readonly tableName = 'places';
  readonly tableStructure = '(id INTEGER PRIMARY KEY, name TEXT NOT NULL);';
  override readonly updateStatements = new Map([
    [18, ['ALTER TABLE places ADD COLUMN city TEXT', "UPDATE places SET city = 'unknown'"]],
    [20, ['ALTER TABLE places ADD COLUMN vip BOOLEAN']],
  ]);
}

/**
 * Calling it again with the same files acts like the next start of the app on the same storage.
 * When a sqlite service is given, the files argument has no effect.
 */
function start(
  files = new DatabaseFiles(),
  sqlite = new MemorySQLiteService(files),
  tables: readonly DbTableDefinition[] = [new PlacesTable()],
) {
  return new DbPersistenceService(
    { ready: () => Promise.resolve() },
    sqlite,
    tables,
    new LoggingDbTableDefinition(),
  );
}

/**
 * A null name breaks NOT NULL and a repeated id breaks the primary key: the tests use both to make
 * a statement fail.
 */
const insert = (id: number, name: string | null = `place ${id}`): DbQuery => ({
  statement: 'INSERT INTO places (id, name) VALUES (?, ?)',
  parameters: [id, name],
});

/**
 * Also the usual way to trigger the upgrade: if that fails, the promise rejects with its error.
 */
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

  // At 1 and 17 both updates run, so the row ends with the city 'unknown'. At 18 the column exists
  // and the row was inserted without a city; it must stay null, which shows that the statements of
  // 18 did not run a second time.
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
    expect(stored.prepare('PRAGMA user_version').get()).toEqual({ user_version: DB_VERSION_NUMBER });
  });

  it('opens a database whose upgrade an earlier version of the app left without its number', async () => {
    const tables = TABLE_DEFINITIONS.map((table) => new table());
    const statementsOf = (version: number) =>
      tables.flatMap((table) => table.getUpdateStatementsForDbVersion(version) ?? []);
    const versions = Array.from({ length: DB_VERSION_NUMBER }, (_, index) => index + 1);
    // Each pair is what was done and what the database says. In [3, 2] the statements of version 3
    // have run but the number is still 2, so the upgrade meets its own changes. The last pair has
    // everything done and says 0.
    const cases = [...versions.map((done) => [done, done - 1] as const), [DB_VERSION_NUMBER, 0] as const];
    for (const [done, marked] of cases) {
      const files = new DatabaseFiles();
      const stored = files.open('kez');
      for (const version of versions.slice(0, done))
        for (const statement of statementsOf(version)) stored.exec(statement);
      stored.exec(`INSERT INTO cars (id, label) VALUES (7, 'Van'); PRAGMA user_version = ${marked}`);
      const persistence = start(files, undefined, tables);
      const cars = await persistence.executeQuery(await persistence.getKezDb(), {
        statement: 'SELECT id FROM cars',
      });
      // The pair is compared along with the rows only so that a failure names its case.
      expect([done, marked, cars?.values]).toEqual([done, marked, [{ id: 7 }]]);
    }
  });

  it('tells of the forms that an earlier version stored to which stop they belong', async () => {
    const tables = TABLE_DEFINITIONS.map((table) => new table());
    const files = new DatabaseFiles();
    const stored = files.open('kez');
    // Ends at a fixed 24, not at DB_VERSION_NUMBER: the rows below must be there before the later
    // upgrade runs.
    for (let version = 1; version <= 24; version++)
      for (const table of tables)
        stored.exec(table.getUpdateStatementsForDbVersion(version)?.join(';') ?? '');
    // Stop 90 has broken JSON, which must not stop the upgrade. The form for '5_6' belongs to stop
    // 91 and the one for '7' to stop 92, although its list is a number. '5' is only a part of
    // '5_6', and the last form refers to a tour, so both stay without a stop.
    stored.exec(`
      INSERT INTO tourstops (id, label, databag)
        VALUES (90, '', '{"torn'), (91, '', '{"sjidlist":"5_6"}'), (92, '', '{"sjidlist":7}');
      INSERT INTO dynFormData (formId, objRef, objId)
        VALUES (1, 'kez/TourStop', '5_6'), (1, 'kez/TourStop', '7'), (1, 'kez/TourStop', '5'), (1, 'kez/Tour', '7');
      PRAGMA user_version = 24`);
    const db = await start(files, undefined, tables).getKezDb();
    const { values } = await db.run({ statement: 'SELECT stopid FROM dynFormData ORDER BY id' });
    expect(values.map(({ stopid }) => stopid)).toEqual([91, 92, null, null]);
  });

  // Even at 21, past both updates, the new table needs their columns: the insert names city and
  // vip and would fail without them.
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

  // Both points lie inside version 18: the first after its ALTER TABLE, the second after all its
  // statements but before the new number is written. A repeated ALTER TABLE would fail if the
  // column had stayed.
  it.each(['UPDATE places', 'PRAGMA user_version = 18'])(
    'finishes an upgrade that was cut off before "%s"',
    async (next) => {
      const files = new DatabaseFiles();
      const stored = files.open('kez');
      stored.exec(
        "CREATE TABLE places (id INTEGER PRIMARY KEY, name TEXT NOT NULL); INSERT INTO places VALUES (1, 'Depot')",
      );
      stored.exec('PRAGMA user_version = 17');
      // Bound before the spy replaces it, so that all other statements still reach the database.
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
    // The timers of a page end with it.
    vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
    // This work never ends, so its transaction stays open, as when a page goes away in the middle.
    // The one running timer shows that the transaction has begun.
    void persistence.transaction(() => new Promise(() => undefined));
    await vi.waitFor(() => expect(vi.getTimerCount()).toBe(1));
    vi.useRealTimers();
    expect(await ids(start(undefined, sqlite))).toEqual([1]);
  });

  // The first insert is valid by itself and would remain if the statements were stored one by one.
  it('keeps nothing of a batch with a failing statement', async () => {
    const persistence = start();
    const db = await persistence.getKezDb();
    await expect(persistence.executeBatch(db, [insert(1), insert(2, null), insert(3)])).rejects.toThrow(
      'NOT NULL',
    );
    expect(await ids(persistence)).toEqual([]);
  });

  describe('a transaction', () => {
    let persistence: DbPersistenceService;
    let write: (id: number, db?: DbTarget) => Promise<void>;

    beforeEach(() => {
      persistence = start();
      // Writes two rows, for 1 the ids 1 and 101, so that half a batch would show. Without a
      // target it goes through the connection and waits for its turn there.
      write = async (id, db) =>
        persistence.executeBatch(db ?? (await persistence.getKezDb()), [insert(id), insert(id + 100)]);
    });

    it('joins what several services write, and is taken back as a whole', async () => {
      const published = vi.fn();
      const work = async (transaction: DbTarget) => {
        await write(1, transaction);
        // The open transaction is passed on, so the inner work joins it. Without it the inner call
        // would queue behind the outer one, which in turn waits for it.
        await persistence.transaction((joined) => write(2, joined), transaction);
        transaction.afterCommit(published);
        expect(published).not.toHaveBeenCalled();
        return 'done';
      };
      await expect(
        persistence.transaction(async (transaction) => {
          await work(transaction);
          throw new Error('The form is not complete');
        }),
      ).rejects.toThrow('The form is not complete');
      expect(await ids(persistence)).toEqual([]);
      expect(published).not.toHaveBeenCalled();

      expect(await persistence.transaction(work)).toBe('done');
      // Once in all: the callback registered in the failed attempt was dropped with it.
      expect(published).toHaveBeenCalledOnce();
      expect(await ids(persistence)).toEqual([1, 2, 101, 102]);
    });

    it('leaves alone what others write in the meantime', async () => {
      let other: Promise<void> | undefined;
      const saving = persistence.transaction(async (transaction) => {
        // Deliberately not awaited here: it gets its turn only when this transaction has ended.
        // Taking back 1 and 101 must then leave 9 and 109.
        other = write(9);
        await write(1, transaction);
        throw new Error('Disk full');
      });
      await expect(saving).rejects.toThrow('Disk full');
      await other;
      expect(await ids(persistence)).toEqual([9, 109]);
    });

    it('tells of a failed commit and lets the next one begin', async () => {
      // A deferred reference is checked at the commit, so inserting the missing place 5 succeeds
      // and only the commit fails. SQLite then leaves the transaction open, and the next one could
      // not begin unless it were rolled back.
      const reference = 'CREATE TABLE visits (place INTEGER REFERENCES places DEFERRABLE INITIALLY DEFERRED)';
      await persistence.executeBatch(await persistence.getKezDb(), [{ statement: reference }]);
      const failing = persistence.transaction((transaction) =>
        persistence.executeBatch(transaction, [{ statement: 'INSERT INTO visits VALUES (5)' }]),
      );
      await expect(failing).rejects.toThrow('FOREIGN KEY');
      await persistence.transaction((transaction) => write(1, transaction));
      expect(await ids(persistence)).toEqual([1, 101]);
    });

    it('is taken back whole when the storage is full, though its work goes on after the failure', async () => {
      await persistence.executeBatch(await persistence.getKezDb(), [
        { statement: 'PRAGMA max_page_count = 20' },
      ]);
      const saving = persistence.transaction(async (transaction) => {
        await write(1, transaction);
        // SQLite may end the transaction by itself when the storage is full. Statements after that
        // would be stored one by one, so 3 and 4 must not get through, and the transaction must
        // fail although its work swallows both errors.
        await transaction.run(insert(2, 'x'.repeat(200_000))).catch(() => undefined);
        await transaction.runEach([insert(3), insert(4)]).catch(() => undefined);
      });
      await expect(saving).rejects.toThrow('full');
      expect(await ids(persistence)).toEqual([]);
      await persistence.transaction((transaction) => write(5, transaction));
      expect(await ids(persistence)).toEqual([5, 105]);
    });

    it('ends although its work waits for a statement outside of it', async () => {
      await persistence.getKezDb();
      vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
      const stuck = persistence.transaction(async (transaction) => {
        await write(1, transaction);
        // Lacks the target, so it waits for the transaction, while the transaction waits for this
        // work.
        await write(2);
      });
      let hasEnded = false;
      // Attached before the clock moves, so that the rejection already has a handler when it
      // comes.
      const failure = expect(stuck.finally(() => (hasEnded = true))).rejects.toThrow(
        'probably for a statement that was not run through it',
      );
      await vi.waitFor(() => {
        // Each poll moves the faked clock on by a second, so the test need not know how long a
        // transaction waits.
        vi.advanceTimersByTime(1000);
        expect(hasEnded).toBe(true);
      });
      vi.useRealTimers();
      await failure;
      // Once the transaction has given up, the waiting write gets its turn: 2 and 102 are stored,
      // 1 and 101 are gone.
      await vi.waitFor(async () => expect(await ids(persistence)).toEqual([2, 102]));
    });

    it('refuses a statement that nobody waited for', async () => {
      // Keeps the target beyond the end of its transaction, where a write could no longer be taken
      // back with it.
      let late: DbTarget | undefined;
      await persistence.transaction(async (transaction) => void (late = transaction));
      await expect(write(1, late)).rejects.toThrow('wait for each of its statements');
    });
  });

  it('goes on after failures in executeQueries and reports them all', async () => {
    const persistence = start();
    const db = await persistence.getKezDb();
    // The first fails on its null name, the second is stored, the third repeats its id. The error
    // has to carry both messages, in this order.
    const failure = persistence.executeQueries(db, [insert(1, null), insert(2), insert(2)]);
    await expect(failure).rejects.toThrow(/NOT NULL.*, .*UNIQUE/);
    expect(await ids(persistence)).toEqual([2]);
  });

  it('makes no new database on a phone that could not take over the earlier one', async () => {
    // Only when isWeb is false does the set-up look for earlier databases.
    const sqlite = Object.assign(new MemorySQLiteService(), { isWeb: false });
    const isDatabase = vi.spyOn(sqlite, 'isDatabase').mockRejectedValue(new Error('no access'));
    const persistence = start(undefined, sqlite);
    await expect(persistence.getKezDb()).rejects.toThrow('no access');
    isDatabase.mockResolvedValue({ result: true });
    // The same service tries the set-up again after a failure; no new start is needed.
    expect(await ids(persistence)).toEqual([]);
  });

  it('hands reads over together, but none while something is being written', async () => {
    const sqlite = new MemorySQLiteService();
    const persistence = start(undefined, sqlite);
    // Opens and upgrades first, so that the spy below counts only the reads of this test.
    await ids(persistence);
    const query = sqlite.engine.query.bind(sqlite.engine);
    let release = () => {};
    const released = new Promise<void>((resolve) => (release = resolve));
    const queries = vi.spyOn(sqlite.engine, 'query').mockImplementation(async (options) => {
      await released;
      return query(options);
    });
    const before = [ids(persistence), ids(persistence)];
    const written = persistence.transaction((transaction) =>
      persistence.executeBatch(transaction, [insert(1)]),
    );
    // Queued behind the write, it must not overtake it: its result [1] shows that it read after
    // the commit, while the two earlier reads found nothing.
    const after = ids(persistence);
    await vi.waitFor(() => expect(queries).toHaveBeenCalledTimes(2));
    release();
    expect(await Promise.all([...before, after])).toEqual([[], [], [1]]);
    await written;
  });

  it('fails whoever waits for a connection when the set-up fails', async () => {
    const sqlite = new MemorySQLiteService();
    vi.spyOn(sqlite, 'createConnection').mockRejectedValue(new Error('no space'));
    // The constructor has already swallowed this failure for itself; whoever asks for the
    // connection must still get it.
    await expect(start(undefined, sqlite).getKezDb()).rejects.toThrow('no space');
  });
});
