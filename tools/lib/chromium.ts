import { execFileSync } from 'node:child_process';
import {
  accessSync,
  constants,
  existsSync,
  mkdirSync,
  mkdtempSync,
  readFileSync,
  renameSync,
  rmSync,
} from 'node:fs';
import { delimiter, join } from 'node:path';
import { fileURLToPath } from 'node:url';

const NAMES = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];
/** macOS puts no application on the path. */
const MAC_APPLICATIONS = [
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  '/Applications/Chromium.app/Contents/MacOS/Chromium',
];

function isExecutable(file: string): boolean {
  try {
    accessSync(file, constants.X_OK);
    return true;
  } catch {
    return false;
  }
}

const PACKAGE = '@sparticuz/chromium';
const UNPACK = `import('${PACKAGE}').then(({ default: chromium }) => chromium.executablePath())`;

/**
 * The package unpacks its browser into the folder for temporary files, and takes a file that another process is still
 * writing for a whole one. So each process unpacks into a folder of its own, and the first one to end gives it to all.
 * They lie in the project: what is in a folder for all users may be another user's.
 */
function unpackedChromium(): string {
  if (process.platform !== 'linux' || process.arch !== 'x64')
    throw new Error(
      'Install Chrome or Chromium, or set CHROMIUM_PATH to where it is: the one that npm brings runs only on Linux for x64.',
    );
  const root = fileURLToPath(new URL('../../', import.meta.url));
  const { version } = JSON.parse(
    readFileSync(join(root, 'node_modules', PACKAGE, 'package.json'), 'utf8'),
  ) as { version: string };
  const cache = join(root, 'node_modules/.cache');
  const shared = join(cache, `chromium-${version}`);
  if (!existsSync(shared)) {
    mkdirSync(cache, { recursive: true });
    const own = mkdtempSync(`${shared}-`);
    execFileSync(process.execPath, ['--input-type=module', '--eval', UNPACK], {
      cwd: root,
      env: { ...process.env, TMPDIR: own },
    });
    try {
      renameSync(own, shared);
    } catch (error) {
      rmSync(own, { recursive: true });
      if (!existsSync(shared)) throw error;
    }
  }
  return join(shared, 'chromium');
}

/**
 * CHROMIUM_PATH, else an installed browser, else the one that an npm package carries. That package's own
 * arguments are left out: they switch off what the tests rely on, such as the check of foreign origins.
 */
export function findChromium(): { executablePath: string } {
  const given = process.env['CHROMIUM_PATH'];
  if (given) return { executablePath: given };
  const folders = (process.env['PATH'] ?? '').split(delimiter);
  const onPath = folders.flatMap((folder) => NAMES.map((name) => join(folder, name)));
  const installed = [...onPath, ...MAC_APPLICATIONS].find(isExecutable);
  if (installed) return { executablePath: installed };
  return { executablePath: unpackedChromium() };
}
