import { execSync } from 'node:child_process';
import { findChromium } from '../../tools/lib/chromium.ts';

/** Runs once before all browser tests. */
export async function globalSetup(): Promise<void> {
  // An npm package unpacks the browser at its first use, which tests that start together would disturb.
  await findChromium();
  execSync('npm run build:e2e', { stdio: ['ignore', 'ignore', 'inherit'] });
}
