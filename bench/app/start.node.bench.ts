import { chromium } from 'playwright-core';
import { startServer } from '../../local/server/main.ts';
import { buildApp } from '../../tools/buildApp.mjs';
import { findChromium } from '../../tools/chromium.mjs';
import type { Bench } from '../Bench.ts';
import { openUnwatchedPage } from '../unwatchedPage.ts';

/**
 * A mid-range phone in a mobile network. Chromium slows only the page's own thread: the scripts are compiled in the
 * background at this machine's full speed, so a real phone takes somewhat longer.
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
    const tell = () => alert(JSON.stringify({ elapsedMs: performance.now(), bytes }));
    requestAnimationFrame(() => setTimeout(tell));
  }).observe(document, { childList: true, subtree: true });
}

/** Loads the page with an empty cache until an element is there. */
async function load(awaited: string, { withApp = true } = {}): Promise<Load> {
  const page = await openUnwatchedPage(browser);
  await page.ask('Network.enable');
  await page.ask('Network.emulateNetworkConditions', NETWORK);
  await page.ask('Emulation.setCPUThrottlingRate', { rate: CPU_SLOWDOWN });
  // The gallery is no part of what users load.
  await page.ask('Network.setBlockedURLs', { urls: ['*/gallery.js', ...(withApp ? [] : ['*/assets/*'])] });
  await page.ask('Page.enable');
  await page.ask('Page.addScriptToEvaluateOnNewDocument', {
    source: `(${watchFor.toString()})(${JSON.stringify(awaited)})`,
  });

  const told = page.awaitAlert();
  await page.ask('Page.navigate', { url: server.url });
  const figures = JSON.parse(await told) as Load;
  await page.close();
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
  limit: 1000,
  run: async () => (await load('#email')).elapsedMs,
  baseline: {
    name: 'the page without the app',
    run: async () => (await load('.kv-loading-text', { withApp: false })).elapsedMs,
  },
};
