import { execSync } from 'node:child_process';
import { findChromium } from '../../tools/lib/chromium.ts';

/** Runs once before all browser tests. */
export function globalSetup(): void {
  // Here only once, in place of in each of the tests that start together.
  findChromium();
  execSync('npm run build:e2e', { stdio: ['ignore', 'ignore', 'inherit'] });
}
