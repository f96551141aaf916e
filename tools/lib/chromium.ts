import { execFileSync } from 'node:child_process';
import { accessSync, constants, existsSync, mkdtempSync, readFileSync, renameSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { delimiter, join } from 'node:path';

const NAMES = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];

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
 */
function unpackedChromium(): string {
  const root = new URL('../../', import.meta.url).pathname;
  const { version } = JSON.parse(
    readFileSync(join(root, 'node_modules', PACKAGE, 'package.json'), 'utf8'),
  ) as { version: string };
  const shared = join(tmpdir(), `kez-chromium-${version}`);
  if (!existsSync(shared)) {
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
 * CHROMIUM_PATH, else a browser on the path, else the one that an npm package carries. That package's own
 * arguments are left out: they switch off what the tests rely on, such as the check of foreign origins.
 */
export function findChromium(): { executablePath: string } {
  const given = process.env['CHROMIUM_PATH'];
  if (given) return { executablePath: given };
  const folders = (process.env['PATH'] ?? '').split(delimiter);
  const installed = folders.flatMap((folder) => NAMES.map((name) => join(folder, name))).find(isExecutable);
  if (installed) return { executablePath: installed };
  return { executablePath: unpackedChromium() };
}
