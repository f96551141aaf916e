/*
 * Runs RecordTable on an in-memory SQLite database and checks which rows, ids and counts result,
 * also when storing or opening fails. Each test gets its own persistence service, so the count of
 * lost records starts anew, whereas the left-out names are shared and stay until they are taken.
 */
import { MemorySQLiteService } from '../../../testing/memory-sqlite';
import { SilentLogger } from '../../../testing/silent-logger';
import { Car } from '../../_model/car';
import { LoggingDbTableDefinition } from '../logging/logging-db-table-definition';
import { DbPersistenceService } from '../persistence/db-persistence.service';
import { DbTableDefinition } from '../persistence/db-table-definition';
import { LeftOutRecords } from './left-out-records';
import { RecordMapping, RecordTable } from './record-table';

class ServerTable extends DbTableDefinition {
  readonly tableName = 'cars';
  /**
   * In SQLite only INTEGER PRIMARY KEY is the rowid itself. With BIGINT the rowid is separate, so
   * a row that is stored again gets a higher one, by which `replace` tells new rows from earlier
   * ones.
   */
  readonly tableStructure =
    '(id BIGINT(20) PRIMARY KEY null, label TEXT NOT NULL, databag LONGTEXT, parking TEXT);';
}

/**
 * AUTOINCREMENT makes SQLite keep the highest id in sqlite_sequence, where `insert` looks it up.
 */
class LocalTable extends DbTableDefinition {
  readonly tableName = 'local_cars';
  readonly tableStructure =
    '(id INTEGER PRIMARY KEY AUTOINCREMENT, label TEXT NOT NULL, databag LONGTEXT, parking TEXT);';
}

const MAPPING: RecordMapping<Car> = {
  recordClass: Car,
  // Parking is taken from the databag, so the tests set it through the second argument of
  // `fromDto`.
  toColumns: ({ label, databag }) => ({ label, parking: databag?.['parking'] as string | undefined }),
  fromColumns: (columns) => columns,
};

describe('RecordTable', () => {
  let persistence: DbPersistenceService;
  const leftOut = new LeftOutRecords(new SilentLogger());

  beforeEach(() => {
    vi.spyOn(console, 'log').mockReturnValue();
    persistence = new DbPersistenceService(
      { ready: () => Promise.resolve() },
      new MemorySQLiteService(),
      [new ServerTable(), new LocalTable()],
      new LoggingDbTableDefinition(),
    );
  });

  const open = (definition: DbTableDefinition, idMember?: 'secondaryid') =>
    new RecordTable(new SilentLogger(), persistence, leftOut, definition, MAPPING, idMember);

  // Reads the raw columns, past the mapping and the databag.
  async function rows(definition: DbTableDefinition) {
    const statement = `SELECT * FROM ${definition.tableName}`;
    return (await persistence.executeQuery(await persistence.getKezDb(), { statement }))?.values;
  }

  it('gives a new object of the device an id that is never used again', async () => {
    const table = open(new LocalTable(), 'secondaryid');
    const insert = async (...labels: string[]) => {
      const cars = labels.map((label) => Car.fromDto({ label }));
      await table.insert(cars);
      return cars;
    };
    const first = await insert('Van', 'Bus');
    expect(first.map(({ id }) => [id.kezId, id.secondaryId])).toEqual([
      [undefined, 1],
      [undefined, 2],
    ]);
    // The table is empty now, but the sequence still stands at 2, so the lorry gets 3 and not 1.
    await table.delete(first);
    await insert('Lorry');
    const read: Car[] = [];
    await table.read((page) => read.push(...page));
    expect(read.map(({ id, label }) => [id.secondaryId, label])).toEqual([[3, 'Lorry']]);
    // Unlike `save`, `insert` passes the refusal of a row on to its caller.
    const nameless = Object.assign(Car.fromDto({}), { label: undefined });
    await expect(table.insert([nameless])).rejects.toThrow('NOT NULL');
  });

  it('leaves the columns of the device alone when the server sends a row again', async () => {
    const table = open(new ServerTable());
    await table.save([Car.fromDto({ id: 1, label: 'Van' }, { parking: 'behind the depot' })]);
    const [one, two] = [1, 2].map((id) =>
      Car.fromDto({ id, label: `Renamed ${id}` }, { parking: 'unknown' }),
    );
    // Row 1 exists, so only its other columns are overwritten; row 2 is new and is inserted whole,
    // parking included.
    if (one && two) await table.saveAround(['parking'], [one, two]);
    expect(await rows(new ServerTable())).toMatchObject([
      { id: 1, label: 'Renamed 1', parking: 'behind the depot' },
      { id: 2, label: 'Renamed 2', parking: 'unknown' },
    ]);
  });

  it('keeps the earlier rows when a list cannot be stored, and lacks only a record that no row can hold', async () => {
    const table = open(new ServerTable());
    const ids = async () => (await rows(new ServerTable()))?.map(({ id }) => id);
    await table.save([1, 2].map((id) => Car.fromDto({ id, label: `Van ${id}` })));
    const nameless = Object.assign(Car.fromDto({ id: 2 }), { label: undefined });
    const renewed = [Car.fromDto({ id: 3, label: 'Lorry' }), nameless];

    // The nameless car makes the batch fail, and the retry row by row needs this transaction. Its
    // failure counts both records as lost, so `replace` skips its delete and rows 1 and 2 stay.
    vi.spyOn(persistence, 'transaction').mockRejectedValueOnce(new Error('The disk is full'));
    await table.replace(() => table.save(renewed));
    expect([await ids(), persistence.lostRecords, leftOut.take()]).toEqual([[1, 2], 2, []]);
    // Now the retry works: car 3 is stored and the nameless one is left out by name, not counted
    // as lost. With the count still at 2, `replace` deletes the earlier rows.
    await table.replace(() => table.save(renewed));
    expect([await ids(), persistence.lostRecords, leftOut.take()]).toEqual([[3], 2, ['cars 2']]);
  });

  it('does not take a database that cannot be opened for an empty list', async () => {
    const sqlite = new MemorySQLiteService();
    vi.spyOn(sqlite.engine, 'open').mockRejectedValue(new Error('damaged'));
    persistence = new DbPersistenceService(
      { ready: () => Promise.resolve() },
      sqlite,
      [new ServerTable()],
      new LoggingDbTableDefinition(),
    );
    await expect(open(new ServerTable()).read(() => undefined)).rejects.toThrow('damaged');
  });
});
