import type { Page } from 'playwright-core';
import { RunningApp } from '../../e2e/lib/app.ts';
import { signIn } from '../../e2e/lib/roads.ts';
import type { CompanySize } from '../backend/data/company.ts';

const RUNS = 7;

/** Milliseconds from the address to a menu that can be used, for a user whose device holds the day of the company. */
export async function startOfApp(folder: string, size: CompanySize): Promise<number> {
  const app = await RunningApp.start(size, folder);
  try {
    const { page } = await app.phone();
    await signIn(app, page);
    const starts: number[] = [];
    for (let run = 0; run < RUNS; run++) {
      // What follows a start, such as reading the catalogue, shall not run into the next one.
      await page.waitForTimeout(1500);
      await page.reload();
      starts.push(await whenUsable(page));
    }
    return starts.sort((a, b) => a - b)[Math.floor(RUNS / 2)] ?? NaN;
  } finally {
    await app.close();
  }
}

/** Neither the splash screen nor the one that tells of loading may lie over it. */
async function whenUsable(page: Page): Promise<number> {
  const time = await page.waitForFunction(
    () =>
      document.querySelector('ion-tabs ion-item, ion-tabs .row') &&
      !document.querySelector('#splash, ion-modal') &&
      performance.now(),
  );
  return Number(await time.jsonValue());
}
