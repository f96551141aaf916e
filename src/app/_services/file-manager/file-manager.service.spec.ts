/*
 * Runs the file manager on the file plugin's browser side over a simulated IndexedDB, so paths and
 * directories are really resolved. The tests write and look up files past the manager with `write`
 * and `exists`, and compare that with what its methods give. Stored files are not cleared between
 * the tests.
 */
import { Directory, Filesystem } from '@capacitor/filesystem';
import 'fake-indexeddb/auto';
import { SilentLogger } from '../../../testing/silent-logger';
import { DownloadArea } from '../../_platform/download-area/download-area';
import { FILE_NOT_FOUND_ERR, FileManagerService } from './file-manager.service';

/**
 * In base64, the form in which the plugin takes and gives binary files when no encoding is named.
 */
const PHOTO = btoa('a photo');
/**
 * The two places for downloads differ in directory and prefix, so a path built without the prefix
 * fails for the second.
 */
const WEB = new DownloadArea(Directory.Cache, '');
const ANDROID = new DownloadArea(Directory.External, 'Documents/');

const logger = new SilentLogger();
/**
 * A new manager at each call, so its memory of the last used time starts at 0.
 */
const fileManager = (downloads = WEB) => new FileManagerService(logger, downloads);

const write = (directory: Directory, path: string, data = PHOTO) =>
  Filesystem.writeFile({ directory, path, data, recursive: true });

async function exists(directory: Directory, path: string): Promise<boolean> {
  return Filesystem.stat({ directory, path }).then(
    () => true,
    () => false,
  );
}

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

describe('data files', () => {
  it('takes over photos of one moment under different names and removes the sources', async () => {
    // Only the date stands still; the storage and `waitFor` need real timers.
    vi.useFakeTimers({ now: 1000, toFake: ['Date'] });
    await write(Directory.Cache, 'one/IMG_1.jpg', btoa('one'));
    await write(Directory.Cache, 'two/IMG_1.jpg', btoa('two'));
    const files = fileManager();

    // Both copies start at the moment 1000 with the same file name. The first takes 1000, the
    // second the next free number, 1001; otherwise one photo would overwrite the other.
    const paths = await Promise.all(
      ['one', 'two'].map((folder) =>
        files.copyFileToPersistentDataDirectory({ filePath: `/CACHE/${folder}/IMG_1.jpg` }),
      ),
    );

    expect(paths).toEqual(['datafiles/dataFile_1000_IMG_1.jpg', 'datafiles/dataFile_1001_IMG_1.jpg']);
    const contents = paths.map((path) => files.readFileFromPersistentDataDirectory(path ?? ''));
    expect(await Promise.all(contents)).toEqual([btoa('one'), btoa('two')]);
    // The manager does not wait for the deletion of the source, so it may end after the copy.
    await vi.waitFor(async () => expect(await exists(Directory.Cache, 'two/IMG_1.jpg')).toBe(false));
  });

  it('takes over a photo that the browser holds, and deletes it where it was stored', async () => {
    vi.useFakeTimers({ now: 2000, toFake: ['Date'] });
    // Kept in a variable, so that the test can turn `ok` off later.
    const page = { ok: true, blob: async () => new Blob(['a photo']) };
    vi.stubGlobal('fetch', async () => page);
    const files = fileManager();

    // The name is the last part of the address with the format as its ending: `abc` and `jpeg`
    // give `abc.jpeg`.
    const path = await files.copyFileToPersistentDataDirectory({ webPath: 'blob:app/abc', format: 'jpeg' });
    expect(path).toBe('datafiles/dataFile_2000_abc.jpeg');
    expect(await files.readFileFromPersistentDataDirectory('datafiles/dataFile_2000_abc.jpeg')).toBe(PHOTO);

    await files.reset();
    await expect(
      files.readFileFromPersistentDataDirectory('datafiles/dataFile_2000_abc.jpeg'),
    ).rejects.toThrow(FILE_NOT_FOUND_ERR);

    page.ok = false;
    await expect(files.copyFileToPersistentDataDirectory({ webPath: 'blob:app/abc' })).rejects.toThrow();
  });
});

// An absolute path, a step out at the start, one in the middle and an address with a scheme are
// each refused before the plugin is asked.
it.each(['/CACHE/secret', '../CACHE/secret', 'signatures/../../CACHE/secret', 'file:///CACHE/secret'])(
  'treats %s from outside as a missing file',
  async (path) => {
    await write(Directory.Cache, 'secret');
    const files = fileManager();
    await expect(files.getFile(path)).rejects.toThrow(FILE_NOT_FOUND_ERR);
    await expect(files.readFileFromPersistentDataDirectory(path)).rejects.toThrow(FILE_NOT_FOUND_ERR);
    await expect(files.getCachedFileBase64(path)).rejects.toThrow(FILE_NOT_FOUND_ERR);
    // The deletions log the refusal and resolve instead of throwing, so only the file that is
    // still there shows that they did nothing.
    await files.deleteDataFile(path);
    await files.deleteFile(path);
    expect(await exists(Directory.Cache, 'secret')).toBe(true);
  },
);

// Works only because writing and reading both name UTF-8; without an encoding the plugin would
// take the text for base64.
it('gives back the text that a screen saved', async () => {
  const files = fileManager();
  const path = await files.saveFile('signatures', '17.png', 'Grüße, no base64');
  expect(path).toBe('signatures/17.png');
  expect(await files.getFile(path)).toBe('Grüße, no base64');
});

it.each([
  ['Android', ANDROID, Directory.External, 'Documents/extFiles/'],
  ['every other system', WEB, Directory.Cache, 'extFiles/'],
])('finds and deletes downloaded documents where %s has them', async (_, area, directory, folder) => {
  const files = fileManager(area);
  await write(directory, `${folder}a.pdf`);
  await write(directory, `${folder}empty.pdf`, '');

  // The empty file counts as missing, the empty name means the folder itself, and the last name is
  // refused for its `..` although it leads back to an existing file.
  const names = ['a.pdf', 'empty.pdf', 'missing.pdf', '', '../extFiles/a.pdf'];
  expect(await Promise.all(names.map((name) => files.extFileExists(name)))).toEqual([
    true,
    false,
    false,
    false,
    false,
  ]);
  expect(new TextDecoder().decode(await files.getExtFileBlob('a.pdf'))).toBe('a photo');

  // Drops the entries of the checks above. Deleting a missing file is normal, so it leaves a plain
  // log entry and no warning.
  await logger.clearLogs();
  await files.deleteExtFile('missing.pdf');
  expect(logger.lines).toMatchObject([{ level: 'log' }]);
  await files.deleteAllExtFiles();
  expect(await files.extFileExists('a.pdf')).toBe(false);
});

it.each(['reset', 'clear'] as const)('deletes what was entered for unsent requests at a %s', async (end) => {
  const files = fileManager();
  await write(Directory.Data, 'datafiles/1.jpg');
  // The first two folders belong to unsent requests and are emptied; `others` is none of them, so
  // its file must stay.
  const folders = ['signatures', 'formscreenshots', 'others'];
  const paths = await Promise.all(folders.map((folder) => files.saveFile(folder, '17.png', 'a picture')));
  await files[end]();
  expect(await exists(Directory.Data, 'datafiles/1.jpg')).toBe(false);
  const areLeft = await Promise.all(paths.map((path) => exists(Directory.External, path)));
  expect(areLeft).toEqual([false, false, true]);
});
