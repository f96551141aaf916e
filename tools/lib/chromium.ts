import { accessSync, constants } from 'node:fs';
import { delimiter, join } from 'node:path';
import chromium from '@sparticuz/chromium';

const NAMES = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];

function isExecutable(file: string): boolean {
  try {
    accessSync(file, constants.X_OK);
    return true;
  } catch {
    return false;
  }
}

/**
 * CHROMIUM_PATH, else a browser on the path, else the one that an npm package carries. That package's own
 * arguments are left out: they switch off what the tests rely on, such as the check of foreign origins.
 */
export async function findChromium(): Promise<{ executablePath: string }> {
  const given = process.env['CHROMIUM_PATH'];
  if (given) return { executablePath: given };
  const folders = (process.env['PATH'] ?? '').split(delimiter);
  const installed = folders.flatMap((folder) => NAMES.map((name) => join(folder, name))).find(isExecutable);
  if (installed) return { executablePath: installed };
  return { executablePath: await chromium.executablePath() };
}
