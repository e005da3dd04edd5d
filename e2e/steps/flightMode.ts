import type { Locator, Page } from 'playwright-core';
import { expect } from 'vitest';

/** A phone first downloads everything, which takes long on a busy machine. */
const SYNC = { timeout: 90_000 };

export const setFlightMode = (page: Page, isOn: boolean): Promise<void> =>
  page.evaluate((wanted) => globalThis.localPhone!.setFlightMode(wanted), isOn);

/** Restarts the phone without a network, once it holds everything. Returns the bar that tells so. */
export async function restartOffline(page: Page): Promise<Locator> {
  await awaitSync(page);
  await setFlightMode(page, true);
  await page.reload();
  const offline = page.getByRole('status').filter({ hasText: /No network|Нет подключения/ });
  await offline.waitFor();
  return offline;
}

/**
 * Waits until a phone that starts empty holds everything and its bar is gone. The bar's last text is too short-lived to
 * wait for, and coming and going, the bar moves what a finger aims at.
 */
export async function awaitSync(page: Page): Promise<void> {
  const isDone = async () => {
    const marks = await globalThis.localPhone?.realmDatabase.read({ type: 'MARKS', query: [] }).catch(() => []);
    return /isLoaded\W+true/.test(JSON.stringify(marks)) && !document.body.matches('.show-header-sync');
  };
  await expect.poll(() => page.evaluate(isDone), SYNC).toBe(true);
}
