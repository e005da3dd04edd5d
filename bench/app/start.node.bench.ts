import { chromium } from 'playwright-core';
import { startServer } from '../../local/server/main.ts';
import { buildApp } from '../../tools/buildApp.mjs';
import { findChromium } from '../../tools/chromium.mjs';
import type { Bench } from '../Bench.ts';

/**
 * A mid-range phone in a mobile network. Chromium slows only the page's own thread: the scripts are compiled in the background
 * at this machine's full speed, so a real phone takes somewhat longer.
 */
const CPU_SLOWDOWN = 4;
const NETWORK = { offline: false, latency: 50, downloadThroughput: 1_250_000, uploadThroughput: 500_000 };

const server = await startServer({ built: await buildApp() });
const browser = await chromium.launch({ executablePath: findChromium() });

/** What had happened when an element was first painted. */
interface Load {
  elapsedMs: number;
  bytes: number;
}

/** Runs in the page. Asking from outside would slow the page, and notice the element up to half a second late. */
function watchFor(selector: string): void {
  new MutationObserver((_, observer) => {
    if (!document.querySelector(selector)) return;
    observer.disconnect();
    const files = ['navigation', 'resource'].flatMap((type) => performance.getEntriesByType(type));
    const bytes = files.reduce((sum, file) => sum + (file as PerformanceResourceTiming).transferSize, 0);
    const tell = () => console.debug(JSON.stringify({ elapsedMs: performance.now(), bytes }));
    requestAnimationFrame(() => setTimeout(tell));
  }).observe(document, { childList: true, subtree: true });
}

/** Loads the page with an empty cache until an element is there. */
async function load(awaited: string, { withApp = true } = {}): Promise<Load> {
  const context = await browser.newContext();
  const page = await context.newPage();
  const devTools = await context.newCDPSession(page);
  await devTools.send('Network.enable');
  await devTools.send('Network.emulateNetworkConditions', NETWORK);
  await devTools.send('Emulation.setCPUThrottlingRate', { rate: CPU_SLOWDOWN });
  // The gallery is no part of what users load.
  await devTools.send('Network.setBlockedURLs', { urls: ['*/gallery.js', ...(withApp ? [] : ['*/assets/*'])] });
  await page.addInitScript(watchFor, awaited);

  const told = page.waitForEvent('console', (message) => message.text().startsWith('{"elapsedMs"'));
  await page.goto(server.url, { waitUntil: 'commit' });
  const figures = JSON.parse((await told).text()) as Load;
  await context.close();
  return figures;
}

export const download: Bench = {
  name: 'first download, compressed, until one can log in',
  unit: 'KB',
  run: async () => (await load('#email')).bytes / 1024,
  baseline: { name: 'its limit', run: () => 300 },
};

export const interactive: Bench = {
  name: 'time until one can log in (phone, mobile network)',
  unit: 'ms',
  limit: 1100,
  run: async () => (await load('#email')).elapsedMs,
  baseline: {
    name: 'the page without the app',
    run: async () => (await load('.kv-loading-text', { withApp: false })).elapsedMs,
  },
};
