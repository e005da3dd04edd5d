import { randomUUID } from 'node:crypto';
import { chromium } from 'playwright-core';
import { startServer } from '../../local/server/main.ts';
import { buildApp } from '../../tools/buildApp.mjs';
import { findChromium } from '../../tools/chromium.mjs';
import type { Bench } from '../Bench.ts';
import { openOften, WITHOUT_COMPILERS } from '../openOften.ts';

const OPENINGS = 50;

/** Starts the viewer in an embedding page and stops it, again and again. */
async function startOften() {
  const server = await startServer({ built: await buildApp() });
  const browser = await chromium.launch({ executablePath: findChromium(), args: [WITHOUT_COMPILERS] });
  const page = await (await browser.newContext({ viewport: { width: 1440, height: 900 }, locale: 'en-US' })).newPage();
  await page.goto(`${server.url}/s/${randomUUID()}/#/gallery/section=cafm`);
  const session = await page.context().newCDPSession(page);
  await session.send('Performance.enable');
  // The latest line is of this start: each begins with an empty log.
  const isShown = () => page.locator('li:first-child', { hasText: 'onDocumentRenderComplete' }).waitFor();
  const countListeners = async () => {
    await isShown();
    await session.send('HeapProfiler.collectGarbage');
    const { metrics } = await session.send('Performance.getMetrics');
    return metrics.find(({ name }) => name === 'JSEventListeners')!.value;
  };

  const openAndClose = async () => {
    await isShown();
    for (const name of ['Stop', 'Clear', 'Start']) await page.getByRole('button', { name, exact: true }).click();
  };
  await openAndClose();
  const listeners = { first: await countListeners(), last: 0 };
  const memory = await openOften(page, OPENINGS, openAndClose, { withMedia: true });
  listeners.last = await countListeners();
  await browser.close();
  return { memory, listeners };
}

let measured: ReturnType<typeof startOften> | undefined;
const measure = () => (measured ??= startOften());

export const memoryOfViewer: Bench = {
  name: `memory after ${OPENINGS} starts of the viewer of buildings`,
  unit: 'MB',
  maxRatio: 1.1,
  run: async () => (await measure()).memory.last,
  baseline: { name: 'after the first ones', run: async () => (await measure()).memory.first },
};

export const listenersOfViewer: Bench = {
  name: `listeners on the page after ${OPENINGS} starts`,
  unit: 'listeners',
  maxRatio: 1.05,
  run: async () => (await measure()).listeners.last,
  baseline: { name: 'after the first one', run: async () => (await measure()).listeners.first },
};
