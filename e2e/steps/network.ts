import type { Page, Request, Route } from 'playwright-core';

const QUIET_MS = 500;

const traffic = new WeakMap<Page, { open: Set<Request>; begun: number }>();

export function watchRequests(page: Page): void {
  const seen = { open: new Set<Request>(), begun: 0 };
  traffic.set(page, seen);
  page.on('request', (request) => {
    seen.open.add(request);
    seen.begun++;
  });
  page.on('requestfinished', (request) => seen.open.delete(request));
  page.on('requestfailed', (request) => seen.open.delete(request));
}

export function countTraffic(page: Page): { open: number; begun: number } {
  const { open, begun } = traffic.get(page)!;
  return { open: open.size, begun };
}

export const hasOpenRequests = (page: Page): boolean => Boolean(traffic.get(page)?.open.size);

/** Waits by the page's own clock, which a busy machine slows. */
export async function pause(page: Page, ms: number): Promise<void> {
  await page.evaluate((wait) => new Promise((resolve) => setTimeout(resolve, wait)), ms);
}

/**
 * Waits until no request is open and no new one starts. A page is shown before its start has loaded everything, so a
 * fault that is set sooner would hit the start in one run and the user's next step in another.
 */
export async function waitUntilQuiet(page: Page): Promise<void> {
  const seen = traffic.get(page)!;
  for (let isQuiet = false; !isQuiet;) {
    const { begun } = seen;
    const wasOpen = seen.open.size;
    await pause(page, QUIET_MS);
    isQuiet = !wasOpen && begun === seen.begun;
  }
}

/** Keeps these requests from the server until they are released; later ones pass. */
export async function holdBack(page: Page, url: string | RegExp): Promise<{ count: number; release: () => void }> {
  const held = { count: 0, release: () => {} };
  const released = new Promise<void>((resolve) => (held.release = resolve));
  await page.route(url, async (route) => {
    held.count++;
    await released;
    await route.continue();
  });
  return held;
}

/** Lets the next such request reach the server, and keeps its answer from the page until it is released. */
export async function holdAnswer(page: Page, url: RegExp): Promise<{ count: number; release: () => void }> {
  const held = { count: 0, release: () => {} };
  const released = new Promise<void>((resolve) => (held.release = resolve));
  const hold = async (route: Route) => {
    const response = await route.fetch();
    held.count++;
    await released;
    await route.fulfill({ response });
  };
  await page.route(url, hold, { times: 1 });
  return held;
}

/**
 * Reloads the page with its websockets intercepted. Between `hold` and `release`, the server's events are held back.
 */
export async function interceptEvents(page: Page): Promise<{ hold: () => void; release: () => void }> {
  let held: (() => void)[] | undefined;
  await page.routeWebSocket(/./, (socket) => {
    socket.connectToServer().onMessage((message) => {
      if (held) held.push(() => socket.send(message));
      else socket.send(message);
    });
  });
  await page.reload();
  return {
    hold: () => void (held ??= []),
    release() {
      for (const send of held ?? []) send();
      held = undefined;
    },
  };
}
