import type { Locator, Page } from 'playwright-core';
import { expect } from 'vitest';
import { pause } from './network.ts';

/** The older pages take a tap that comes sooner after another for its echo. */
const BETWEEN_TAPS_MS = 550;

export const rest = (page: Page): Promise<void> => pause(page, BETWEEN_TAPS_MS);

export async function tap(target: Locator, options?: Parameters<Locator['click']>[0]): Promise<void> {
  const hasTouch = await target.page().evaluate(() => navigator.maxTouchPoints > 0);
  await (hasTouch ? target.tap(options) : target.click(options));
  await rest(target.page());
}

export async function press(page: Page, key: string): Promise<void> {
  await page.keyboard.press(key);
  await rest(page);
}

/** Opens one of the gallery's samples of older widgets. */
export const openSample = (page: Page, name: string): Promise<void> =>
  page.locator('.older-lists nav').getByRole('button', { name }).click();

/** What the sample has told last. */
export const said = (page: Page) => expect.poll(() => page.locator('.older-lists output').textContent());
