import assert from 'node:assert/strict';
import type { Page } from 'playwright-core';

/** Of the files that the offline worker fetches by itself, those it does not have yet. Runs in the page. */
async function missingFiles(): Promise<string[]> {
  const { assetGroups } = (await (await fetch('/ngsw.json')).json()) as {
    assetGroups: { installMode: string; urls: string[] }[];
  };
  const urls = assetGroups.flatMap((group) => (group.installMode === 'prefetch' ? group.urls : []));
  const stored = await Promise.all(urls.map((url) => caches.match(url)));
  return urls.filter((_, index) => !stored[index]);
}

/** From then on the app starts without a network. */
export async function whenFilesAreKept(page: Page): Promise<void> {
  const end = Date.now() + 60_000;
  let missing = await page.evaluate(missingFiles);
  while (missing.length && Date.now() < end) {
    await page.waitForTimeout(500);
    missing = await page.evaluate(missingFiles);
  }
  assert.deepEqual(missing, []);
}
