/*
 * Runs the takeover of earlier databases against real files in a temporary folder that stands for
 * the phone, with Node's own SQLite writing and reading them. The file plugin is replaced by two
 * functions on that folder, so a test lays down a database under its earlier name, calls the
 * takeover and reads the table back under the present name. The row it looks for sits in the
 * write-ahead log, so it is found only if the log was moved along with its database.
 */
import type { FilesystemPlugin } from '@capacitor/filesystem';
import { cpSync, existsSync, mkdirSync, mkdtempSync, renameSync, rmSync, statSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { DatabaseSync } from 'node:sqlite';
import { takeOverEarlierDatabases } from './earlier-databases';

/** The directories of an installed app, as the file plugin names them. */
const DIRECTORIES: Record<string, string> = { DATA: 'files', DOCUMENTS: 'Documents', LIBRARY: 'Library' };

describe('takeOverEarlierDatabases', () => {
  let phone: string;
  // Joining also resolves the steps upwards: DATA with "../databases/kez.db.db" becomes
  // "files/../databases/kez.db.db", which is "databases/kez.db.db" in the phone folder.
  const at = (directory = '', path = '') => join(phone, DIRECTORIES[directory] ?? 'elsewhere', path);
  const files = {
    // For an absent file `statSync` throws, which the async function turns into a rejection; the
    // takeover reads that as "not there".
    stat: async ({ directory, path }) => {
      const { size } = statSync(at(directory, path));
      return { size, type: 'file', name: path, mtime: 0, uri: path };
    },
    rename: async ({ from, to, directory, toDirectory }) =>
      renameSync(at(directory, from), at(toDirectory, to)),
  } satisfies Pick<FilesystemPlugin, 'stat' | 'rename'>;

  function takeOver(isAndroid: boolean, current: string, plugin: typeof files = files): Promise<void> {
    const isDatabase = async (name: string) => ({
      result: existsSync(join(phone, current, name.replace('.db', 'SQLite.db'))),
    });
    return takeOverEarlierDatabases({ isAndroid, isDatabase }, ['kez.db', 'logging.db'], plugin);
  }

  /** With an action that a killed app had not yet moved from the log beside it into the database. */
  function leaveDatabase(path: string): void {
    // Copied while the connection is still open: closing the last one would write the log into the
    // database and delete it, and nothing would be left to lose.
    const running = new DatabaseSync(join(phone, 'running.db'));
    running.exec(
      "PRAGMA journal_mode = WAL; CREATE TABLE actions (name TEXT); INSERT INTO actions VALUES ('unsent')",
    );
    for (const part of ['', '-wal']) cpSync(join(phone, `running.db${part}`), join(phone, path + part));
    running.close();
  }

  const actionsIn = (path: string) =>
    new DatabaseSync(join(phone, path)).prepare('SELECT name FROM actions').all();

  beforeEach(() => {
    vi.spyOn(console, 'log').mockReturnValue();
    phone = mkdtempSync(join(tmpdir(), 'kez-databases-'));
    for (const folder of [
      'files',
      'databases',
      'Documents',
      'Library/CapacitorDatabase',
      'Library/LocalDatabase',
    ])
      mkdirSync(join(phone, folder), { recursive: true });
  });
  afterEach(() => {
    vi.restoreAllMocks();
    rmSync(phone, { recursive: true });
  });

  it.each([
    [true, 'databases', 'databases'],
    [true, 'files', 'databases'],
    [false, 'Documents', 'Library/CapacitorDatabase'],
    [false, 'Library/LocalDatabase', 'Library/CapacitorDatabase'],
  ])('keeps unsent work (Android: %s, from %s)', async (isAndroid, earlier, current) => {
    leaveDatabase(`${earlier}/kez.db.db`);
    await takeOver(isAndroid, current);
    expect(actionsIn(`${current}/kezSQLite.db`)).toEqual([{ name: 'unsent' }]);
    expect(existsSync(join(phone, earlier, 'kez.db.db'))).toBe(false);
  });

  it('goes on where it was cut off', async () => {
    leaveDatabase('databases/kez.db.db');
    // Lets "kez.db.db-wal" pass and fails at "kez.db.db", so the log is already at its new place
    // while the database is not. The second run still finds no present database, skips the log
    // that is gone from the old place and moves the rest.
    const rename: typeof files.rename = async (options) => {
      if (options.from.endsWith('.db')) throw new Error('killed');
      await files.rename(options);
    };
    await expect(takeOver(true, 'databases', { ...files, rename })).rejects.toThrow('killed');
    await takeOver(true, 'databases');
    expect(actionsIn('databases/kezSQLite.db')).toEqual([{ name: 'unsent' }]);
  });

  it('replaces no database that is in use', async () => {
    leaveDatabase('databases/kezSQLite.db');
    // An empty table under the earlier name: were it moved over the present database, "unsent"
    // would be missing below.
    new DatabaseSync(join(phone, 'databases/kez.db.db')).exec('CREATE TABLE actions (name TEXT)');
    await takeOver(true, 'databases');
    expect(actionsIn('databases/kezSQLite.db')).toEqual([{ name: 'unsent' }]);
  });
});
