/*
 * Steps of a delivery tour that tests chain together. Taking a tour over ends at the list of its
 * stops, arriving starts from that list and leaves the stop's screen open, and finishing needs
 * that screen. The functions that only fill in leave the last tap to the caller, who can check or
 * change something before it.
 */
import type { Locator, Page } from 'playwright-core';
import { goToLastStep, whenIdle } from './roads.ts';

export const openStops = (page: Page): Locator =>
  page.locator('app-stop-menu app-data-list').first().getByRole('listitem');

/** Up to the last tap. */
export async function fillInTakeover(page: Page, tour: string): Promise<void> {
  await page.getByText('Tour übernehmen').click();
  await page.locator('app-tour-select').getByText(tour).click();
  await page.getByLabel('Kilometerstand').fill('1200');
}

export async function takeOver(page: Page, tour: string): Promise<void> {
  await fillInTakeover(page, tour);
  await page.getByRole('button', { name: 'Submit' }).click();
  await page.getByRole('tab', { name: 'Stopps' }).click();
}

export async function arriveAtFirstStop(page: Page): Promise<void> {
  await openStops(page).first().click();
  await page.getByRole('button', { name: 'Report arrival' }).click();
  // Ends as soon as Send is visible and does not tap it, so the tap follows here.
  await goToLastStep(page);
  await page.getByRole('button', { name: 'Send' }).click();
  await page.getByRole('button', { name: 'Complete delivery' }).waitFor();
  await whenIdle(page);
}

/** Up to the last tap. */
export async function fillInFinish(page: Page, values: Record<string, string>): Promise<Locator> {
  await page.getByRole('button', { name: 'Complete delivery' }).click();
  const modal = page.locator('app-dyn-form-modal');
  // In the order of the keys. With an empty object the form keeps the values it came with.
  for (const [label, value] of Object.entries(values)) await modal.getByLabel(label).fill(value);
  return modal.getByRole('button', { name: 'Submit' });
}
