import type { Locator, Page } from 'playwright-core';
import { expect } from 'vitest';
import { hasOpenRequests } from './network.ts';

/** Longer than every guard against ghost taps: the app ignores one that comes soon after a tap or a change of page. */
export const BETWEEN_TAPS_MS = 750;

/** Lets the page draw twice, and returns true if something is still moving. Spinners move for ever and don't count. */
const isAnimating = (page: Page) =>
  page.evaluate(async () => {
    await new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve)));
    return document
      .getAnimations()
      .some(({ playState, effect }) => playState === 'running' && effect?.getComputedTiming().endTime !== Infinity);
  });

/** Advances the two clocks that the tap guards read. Timers and the date are left alone. */
export const skipTime = (page: Page, ms: number) =>
  page.evaluate((skipped) => {
    const now = performance.now.bind(performance);
    const timeStamp = Object.getOwnPropertyDescriptor(Event.prototype, 'timeStamp')!;
    performance.now = () => now() + skipped;
    Object.defineProperty(Event.prototype, 'timeStamp', {
      get(this: Event) {
        return timeStamp.get!.call(this) + skipped;
      },
    });
  }, ms);

/**
 * Simulates a user's pause between two taps: waits for animations and requests, then advances the page's clocks. It
 * waits at most `BETWEEN_TAPS_MS` for a request, which the journey may be holding back.
 */
export async function rest(page: Page): Promise<void> {
  const end = Date.now() + BETWEEN_TAPS_MS;
  while ((await isAnimating(page)) || (hasOpenRequests(page) && Date.now() < end));
  await skipTime(page, BETWEEN_TAPS_MS);
}

export async function tap(target: Locator, options?: Parameters<Locator['click']>[0]): Promise<void> {
  const page = target.page();
  // A page that has just come ignores taps, too.
  await target.waitFor();
  await skipTime(page, BETWEEN_TAPS_MS);
  const hasTouch = await page.evaluate(() => navigator.maxTouchPoints > 0);
  await (hasTouch ? target.tap(options) : target.click(options));
  await rest(page);
}

/** Taps a button that the user may not use, and checks that it is dimmed. `tap` would wait for it to be enabled. */
export async function tapDimmed(button: Locator): Promise<void> {
  await expect.poll(() => button.evaluate((element) => Number(getComputedStyle(element).opacity))).toBeLessThan(0.5);
  // Waits until the button stands still and nothing covers it, which `force` would skip.
  await button.hover({ trial: true });
  await tap(button, { force: true });
}

export async function press(page: Page, key: string): Promise<void> {
  await page.keyboard.press(key);
  await rest(page);
}

/** The first page of the gallery, for visitors too: no section has this name, so none takes its place. */
export const OVERVIEW = '#gallery/none';

/** Opens one of the gallery's samples of older widgets. */
export const openSample = (page: Page, name: string): Promise<void> =>
  page.locator('.older-lists nav').getByRole('button', { name }).click();

/** Polls the sample's latest output. */
export const said = (page: Page) => expect.poll(() => page.locator('.older-lists output').textContent());
