import type { Page } from 'playwright-core';

/** The compilers go on adding code for hundreds of openings, which would hide what the app itself keeps. */
export const WITHOUT_COMPILERS = '--js-flags=--no-sparkplug --no-maglev --no-turbofan';

/** During the first openings, the app still loads and compiles code. */
const WARM_UP = 10;
const MEGABYTE = 1024 ** 2;

/**
 * Opens and closes something again and again. Returns the memory in use after the warm-up, and at the end, in MB.
 * Pictures and models lie outside the heap of scripts, and count only `withMedia`.
 */
export async function openOften(
  page: Page,
  times: number,
  openAndClose: () => Promise<void>,
  { withMedia = false } = {},
): Promise<{ first: number; last: number }> {
  const session = await page.context().newCDPSession(page);
  const measure = async () => {
    // The connected tools keep every logged value.
    await session.send('Runtime.discardConsoleEntries');
    await session.send('HeapProfiler.collectGarbage');
    const { usedSize, embedderHeapUsedSize, backingStorageSize } = await session.send('Runtime.getHeapUsage');
    return (usedSize + (withMedia ? embedderHeapUsedSize + backingStorageSize : 0)) / MEGABYTE;
  };
  for (let opening = 0; opening < WARM_UP; opening++) await openAndClose();
  const first = await measure();
  for (let opening = 0; opening < times; opening++) await openAndClose();
  return { first, last: await measure() };
}
