import type { Locator, Page } from 'playwright-core';

/** A phone first downloads everything, which takes long on a busy machine. */
const SYNC = { timeout: 90_000 };

export const setFlightMode = (page: Page, isOn: boolean): Promise<void> =>
  page.evaluate((wanted) => globalThis.localPhone!.setFlightMode(wanted), isOn);

/** Restarts the phone without a network, once it holds everything. Returns the bar that tells so. */
export async function restartOffline(page: Page): Promise<Locator> {
  const bar = page.getByRole('status');
  await bar.filter({ hasText: /Ready to work offline|Готово к работе в офлайне/ }).waitFor(SYNC);
  await setFlightMode(page, true);
  await page.reload();
  const offline = bar.filter({ hasText: /No network|Нет подключения/ });
  await offline.waitFor();
  return offline;
}

/** Waits until the phone holds everything and its bar is gone: coming and going, the bar moves what a finger aims at. */
export async function awaitSync(page: Page): Promise<void> {
  await page.getByText('Ready to work offline').waitFor(SYNC);
  await page.locator('body:not(.show-header-sync)').waitFor();
}
