import { chromium } from 'playwright-core';
import { startServer } from '../local/server/main.ts';
import { buildApp } from '../tools/buildApp.mjs';
import { findChromium } from '../tools/chromium.mjs';
import type { Bench } from './Bench.ts';

/** A mid-range phone in a mobile network. */
const CPU_SLOWDOWN = 4;
const NETWORK = { offline: false, latency: 50, downloadThroughput: 1_250_000, uploadThroughput: 500_000 };

const server = await startServer({ built: await buildApp() });
const browser = await chromium.launch({ executablePath: findChromium() });

/** Loads the page with an empty cache until an element is there. */
async function load(awaited: string, { withApp = true } = {}): Promise<{ elapsedMs: number; bytes: number }> {
  const context = await browser.newContext();
  const page = await context.newPage();
  const devTools = await context.newCDPSession(page);
  let bytes = 0;
  devTools.on('Network.loadingFinished', ({ encodedDataLength }) => (bytes += encodedDataLength));
  await devTools.send('Network.enable');
  await devTools.send('Network.emulateNetworkConditions', NETWORK);
  await devTools.send('Emulation.setCPUThrottlingRate', { rate: CPU_SLOWDOWN });
  // The gallery is no part of what users load.
  await devTools.send('Network.setBlockedURLs', { urls: ['*/gallery.js', ...(withApp ? [] : ['*/assets/*'])] });

  const startedAt = performance.now();
  await page.goto(server.url, { waitUntil: 'commit' });
  await page.locator(awaited).waitFor({ state: 'attached' });
  const elapsedMs = performance.now() - startedAt;
  await context.close();
  return { elapsedMs, bytes };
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
  run: async () => (await load('#email')).elapsedMs,
  baseline: {
    name: 'the page without the app',
    run: async () => (await load('.kv-loading-text', { withApp: false })).elapsedMs,
  },
};
