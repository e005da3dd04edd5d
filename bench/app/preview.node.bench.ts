import { idOf } from '../../local/server/sample/idOf.ts';
import type { Bench } from '../Bench.ts';
import { logIn, startApp } from '../startApp.ts';

const OPENINGS = 30;
/** The app ignores a tap that comes sooner after another. */
const BETWEEN_TAPS_MS = 750;
const MEGABYTE = 1024 ** 2;

const { browser, url } = await startApp();

/** Opens a photo for marks and closes it, again and again. Returns the memory after the first time and the last. */
async function openOften(): Promise<{ first: number; last: number }> {
  const page = await (await browser.newContext()).newPage();
  await page.goto(`${url}/#/edit-task/task-id=${idOf('task 0')}`);
  await logIn(page);
  await page.getByRole('tab', { name: 'Файлы', exact: true }).click();

  const session = await page.context().newCDPSession(page);
  const measure = async () => {
    await session.send('HeapProfiler.collectGarbage');
    const usage = await session.send('Runtime.getHeapUsage');
    // Pictures and canvases lie outside the heap of scripts.
    return (usage.usedSize + usage.embedderHeapUsedSize + usage.backingStorageSize) / MEGABYTE;
  };
  const close = page.locator('.btn-close-attachment');
  let first = 0;
  for (let opening = 1; opening <= OPENINGS; opening++) {
    await page.getByAltText('Холл-1.png').click();
    await page.waitForTimeout(BETWEEN_TAPS_MS);
    await page.locator('.btn-edit-attachment').click();
    await page.locator('#hand.active').waitFor();
    await page.waitForTimeout(BETWEEN_TAPS_MS);
    await close.click();
    await close.waitFor({ state: 'hidden' });
    if (opening === 1) first = await measure();
  }
  return { first, last: await measure() };
}

let measured: ReturnType<typeof openOften> | undefined;

export const memoryOfPreview: Bench = {
  name: `memory after ${OPENINGS} openings of a photo`,
  unit: 'MB',
  maxRatio: 1.2,
  run: async () => (await (measured ??= openOften())).last,
  baseline: { name: 'after the first one', run: async () => (await (measured ??= openOften())).first },
};
