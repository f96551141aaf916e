import type { Page } from 'playwright-core';
import { eanOf } from '../../tools/backend/data/articles.ts';

declare const openPage: (url: string) => Promise<boolean>;
/** The scanner in the driver's hand. */
declare const peripherals: { scan(message: string): void };

/** Needs the app for tests, as does the other one. */
export async function scan(page: Page, article: number): Promise<void> {
  await page.evaluate((code) => peripherals.scan(code), `010${eanOf(article)}`);
}

/** Ends when the list of what is in the vehicle says so. */
export async function assertInVehicle(page: Page, article: string, amount: number): Promise<void> {
  await page.evaluate(() => openPage('/feature/stock'));
  const entry = page.locator('app-stock').getByRole('listitem').filter({ hasText: article });
  await entry.getByText(String(amount), { exact: true }).waitFor();
  await page.locator('app-stock ion-back-button').click();
  await page.locator('app-stock').waitFor({ state: 'detached' });
}
