/*
 * Runs the logger, its DAO and the persistence service together on an SQLite kept in memory, so a
 * logged value passes through folding, grouping and SQL before it is compared. Reading is what
 * makes the tests steady: each export first writes what still waits, so nobody has to sit out the
 * gathering time. The expected numbers include the logger's own lines: five at every start, and
 * one more after each full export.
 */
import { DatabaseFiles, MemorySQLiteService } from '../../../testing/memory-sqlite';
import { DbPersistenceService } from '../persistence/db-persistence.service';
import { LoggingDbDaoService } from './logging-db-dao.service';
import { LoggingDbTableDefinition } from './logging-db-table-definition';
import { PersistenceLoggingService } from './persistence-logging.service';

const HOUR_MS = 3_600_000;

/** Lines that differ in numbers only would be folded. */
const letters = (index: number) => [...`${index}`].map((digit) => 'abcdefghij'[Number(digit)]).join('');

/**
 * A second call with the same files stands for a restart of the app, for it finds what the first
 * one stored.
 */
function start(files = new DatabaseFiles(), sqlite = new MemorySQLiteService(files)) {
  const persistence = new DbPersistenceService(
    { ready: () => Promise.resolve() },
    sqlite,
    [],
    new LoggingDbTableDefinition(),
  );
  return { logger: new PersistenceLoggingService(new LoggingDbDaoService(persistence)), persistence };
}

describe('the persistent log', () => {
  beforeEach(() => {
    // The logger echoes whatever it stores, so the console is silenced for each test.
    for (const level of ['log', 'warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue();
  });
  afterEach(() => vi.restoreAllMocks());

  // Both calls come before the connection can have settled, so the entries wait in memory until
  // the export writes them.
  it('stores every kind of value, in order, from before the database was ready', async () => {
    const { logger } = start();
    const cyclic: Record<string, unknown> = {};
    // JSON cannot express a record that holds itself. Such a value adds no part to the message,
    // whereas undefined adds an empty line.
    cyclic['self'] = cyclic;
    logger.log('Sender', '- values', 1, true, undefined, null, { a: [1] }, cyclic);
    logger.error('Sender', new Error('first'), new Error('second'));

    // Skips the four empty lines and the banner that the logger writes in its constructor.
    const entries = (await logger.exportLogs()).slice(5);
    expect(entries.map(({ level, message }) => [level, message])).toEqual([
      [0, 'Sender\n- values\n1\ntrue\n\nnull\n{"a":[1]}'],
      [2, 'Sender\nfirst\nsecond'],
    ]);
    // An entry without errors has a stack of null, which is stored as an empty text.
    expect(entries[0]?.stacktrace).toBe('');
    expect(entries[1]?.stacktrace).toMatch(/^Error: first[^]*\n\nError: second/);
  });

  it('folds the lines of a storm that differ in their numbers only', async () => {
    const { logger } = start();
    for (let job = 0; job < 1000; job++) {
      logger.log('getObject called for id', job, undefined, 'kez/Branch');
      logger.log('getObject called for id', job, undefined, 'kez/Car');
      if (job % 500 === 0) logger.warn('Sender', '- no car for', job);
    }
    const messages = (await logger.exportLogs()).slice(5).map(({ message }) => message);
    // Each of the two kinds of line keeps its first 20 and one summary, which makes 21. The two
    // warnings, for jobs 0 and 500, are too few to be folded.
    expect(messages).toHaveLength(2 * 21 + 2);
    expect(messages).toContain('Sender\n- no car for\n500');
    // The summary carries the last line of its kind, hence 999, and is stored only when the export
    // takes what was held back.
    expect(messages).toContain('getObject called for id\n999\n\nkez/Branch\n(the last of 1000 such lines)');
  });

  it('keeps to its size by forgetting the oldest entries', async () => {
    const { logger } = start();
    const long = 'x'.repeat(200_000);
    for (let index = 0; index < 1000; index++) {
      logger.log(letters(index), long);
      // The read forces out what waits, so the entries go in groups of about 50 and the size is
      // looked at after each group.
      if (index % 50 === 0) await logger.exportLogsInfo();
    }
    const { amount = 0, firstId } = (await logger.exportLogsInfo()) ?? {};
    // Each text is cut to 100,000 characters, so some 670 fit into 64 MiB. Going over that drops
    // the oldest tenth, which leaves about 600.
    expect(amount).toBeGreaterThan(500);
    expect(amount).toBeLessThan(700);
    // Five lines of the start and 1000 long ones take the ids 1 to 1005. Only the oldest go, so
    // with 600 left the first id is 406.
    expect(firstId).toBe(1006 - amount);
  });

  it('writes a storm of entries in few groups and reads them back in chunks', async () => {
    const { logger, persistence } = start();
    // Connects and writes the lines of the start beforehand, so that the spy counts the groups of
    // the storm alone. The export also logs a line, the sixth.
    await logger.exportLogs();
    const batches = vi.spyOn(persistence, 'executeBatch');
    for (let index = 0; index < 1000; index++) logger.log('storm', letters(index));

    const summary = await logger.exportLogsInfo();
    expect(summary).toEqual({ amount: 1006, firstId: 1 });
    expect(batches.mock.calls.length).toBeLessThan(5);
    // Index 998 has the id 6 + 999 = 1005. Only two entries are left from there on, so the chunk
    // is shorter than the 10 asked for.
    const chunk = await logger.exportLogChunk(1005, 10);
    expect(chunk?.map(({ id, message }) => [id, message])).toEqual([
      [1005, `storm\n${letters(998)}`],
      [1006, `storm\n${letters(999)}`],
    ]);
  });

  it('keeps four days at a start and one hour when cleared', async () => {
    const files = new DatabaseFiles();
    const first = start(files);
    const db = await first.persistence.getLogDb();
    // Oldest first, since the deletion at a start relies on ids that rise with time. 120 hours are
    // five days and thus over the limit of four.
    for (const hours of [120, 24, 0.5])
      await first.persistence.executeQuery(db, {
        statement: 'INSERT INTO log_messages (level, timestamp, message) VALUES (0, ?, ?)',
        parameters: [Date.now() - hours * HOUR_MS, `${hours} h`],
      });

    const { logger } = start(files);
    // Leaves out the lines that the loggers write themselves.
    const aged = async () =>
      (await logger.exportLogs()).map(({ message }) => message).filter((m) => / h$/.test(m));
    // The export writes the lines of this start first, and the first write deletes the old entries
    // before it stores anything.
    expect(await aged()).toEqual(['24 h', '0.5 h']);
    await logger.clearLogs();
    expect(await aged()).toEqual(['0.5 h']);
  });

  it('stores a bounded number of entries from before once a failed start is made good', async () => {
    vi.useFakeTimers();
    const sqlite = new MemorySQLiteService();
    // Only the first attempt fails; the next one follows after a minute.
    vi.spyOn(sqlite, 'createConnection').mockRejectedValueOnce(new Error('no space'));
    const { logger } = start(undefined, sqlite);
    for (let index = 0; index < 6000; index++) logger.log('offline', letters(index));
    await vi.advanceTimersByTimeAsync(60_000);
    vi.useRealTimers();

    // 6005 entries came in while there was no database, and the oldest 1005 were dropped from
    // memory. Nothing had been written before, so the ids begin at 1.
    expect(await logger.exportLogsInfo()).toEqual({ amount: 5000, firstId: 1 });
    const last = await logger.exportLogChunk(5000, 1);
    expect(last?.[0]?.message).toBe(`offline\n${letters(5999)}`);
  });
});
