import { Directory, Filesystem, type FilesystemPlugin } from '@capacitor/filesystem';
import type { SQLiteService } from '../../_platform/sqlite/sqlite.service';

interface Place {
  directory: Directory;
  /** With a slash at its end. */
  folder: string;
}

/**
 * Where the SQL plugin keeps its databases, and where the earlier one may have left them. As ways from directories
 * that the file plugin knows: for a full path Android asks the user for access to all files.
 */
const ANDROID: { current: Place; earlier: Place[] } = {
  current: { directory: Directory.Data, folder: '../databases/' },
  earlier: [
    { directory: Directory.Data, folder: '../databases/' },
    { directory: Directory.Data, folder: '' },
  ],
};
const IOS: typeof ANDROID = {
  // As `iosDatabaseLocation` in capacitor.config.ts says.
  current: { directory: Directory.Library, folder: 'CapacitorDatabase/' },
  earlier: [
    { directory: Directory.Documents, folder: '' },
    { directory: Directory.Library, folder: 'LocalDatabase/' },
  ],
};

/** What SQLite has not yet written to a database stands beside it, and has to be there before the database is. */
const PARTS = ['-wal', '-journal', ''];

/**
 * Gives the databases of the app's earlier SQL plugin, which put ".db" once more behind their names, to the present
 * one. They are moved, which either happens or does not: copying them needs the space twice, and the SQL plugin's own
 * way gives them a name that no connection opens.
 */
export async function takeOverEarlierDatabases(
  sqlite: Pick<SQLiteService, 'isAndroid' | 'isDatabase'>,
  names: readonly string[],
  files: Pick<FilesystemPlugin, 'stat' | 'rename'> = Filesystem,
): Promise<void> {
  const { current, earlier } = sqlite.isAndroid ? ANDROID : IOS;
  for (const name of names) {
    // From then on this one holds what the user does.
    if ((await sqlite.isDatabase(name)).result) continue;
    const source = await findPlace(files, earlier, `${name}.db`);
    if (!source) continue;
    const target = current.folder + name.replace(/\.db$/, 'SQLite.db');
    for (const part of PARTS) {
      const from = `${source.folder}${name}.db${part}`;
      if (part && !(await exists(files, source.directory, from))) continue;
      await files.rename({
        from,
        directory: source.directory,
        to: target + part,
        toDirectory: current.directory,
      });
    }
    console.log('- took over the earlier database', name);
  }
}

async function findPlace(
  files: Pick<FilesystemPlugin, 'stat'>,
  places: readonly Place[],
  file: string,
): Promise<Place | undefined> {
  for (const place of places) if (await exists(files, place.directory, place.folder + file)) return place;
  return undefined;
}

function exists(files: Pick<FilesystemPlugin, 'stat'>, directory: Directory, path: string): Promise<boolean> {
  return files.stat({ directory, path }).then(
    () => true,
    () => false,
  );
}
