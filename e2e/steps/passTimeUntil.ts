import type { Page } from 'playwright-core';
import { expect } from 'vitest';
import { hasOpenRequests } from './network.ts';

const STEP_MS = 5000;
/** A request that the journey holds back stays open for longer. */
const ANSWER_MS = 2000;

/**
 * Moves the page's clock on, for queues that wait and lists that gather events. Requests may end first: the clock would
 * run hours ahead of a busy server, and the page would take its token for one that has run out.
 */
export async function skipTime(page: Page): Promise<void> {
  const end = Date.now() + ANSWER_MS;
  while (hasOpenRequests(page) && Date.now() < end) await new Promise((resolve) => setTimeout(resolve, 50));
  await page.clock.fastForward(STEP_MS);
}

/** Lets time pass on the page until this is true, there or anywhere else. */
export const passTimeUntil = (page: Page, isTrue: () => Promise<boolean>): Promise<void> =>
  expect.poll(async () => (await isTrue()) || skipTime(page), { timeout: 120_000, interval: 100 }).toBe(true);
