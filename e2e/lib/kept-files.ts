import type { Page } from 'playwright-core';
import { until } from './until.ts';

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
  await until(
    'the offline worker has all files',
    () => page.evaluate(missingFiles),
    (missing) => !missing.length,
  );
}
