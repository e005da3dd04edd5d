import type { Page } from 'playwright-core';
import { expect } from 'vitest';
import { accounts } from '../../local/server/sample/accounts.ts';

/** The app switches to the user's own language at login, so each screen has a user with that language. */
export const SCREENS = [
  { locale: 'ru', width: 390, user: 'orlova', name: 'Марина Орлова' },
  { locale: 'en', width: 1440, user: 'clarke', name: 'James Clarke' },
] as const;

export const accountOf = (user: string) => accounts.find(({ email }) => email.startsWith(`${user}@`))!;
export const storedUser = (page: Page) => page.evaluate(() => localStorage.getItem('kv-user'));
export const hashOf = (page: Page) => page.evaluate(() => location.hash);

/**
 * Changes the address without a reload, like a link inside the app. Waits for the end of the start, at which the app
 * opens its first page, and then until the app has heard of the change: after a reload that comes sooner, a phone opens
 * the former page.
 */
export async function goTo(page: Page, address: string): Promise<void> {
  await page.locator('.kv-loading-hide').waitFor({ state: 'attached' });
  await page.evaluate(async (hash) => {
    const before = location.href;
    const heard = new Promise((resolve) => addEventListener('hashchange', resolve, { once: true }));
    location.hash = hash;
    if (location.href !== before) await heard;
  }, address);
}

export async function logIn(page: Page, user: string, password = accountOf(user).password): Promise<void> {
  await page.locator('#email').fill(accountOf(user).email);
  await page.locator('#password').fill(password);
  await page.locator('#password').press('Enter');
}

export async function expectDashboardOf(page: Page, name: string): Promise<void> {
  await page.locator('.page-dashboard-projects .project-row').first().waitFor();
  await expect.poll(() => storedUser(page)).toContain(name);
}
