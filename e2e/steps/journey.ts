import { randomUUID } from 'node:crypto';
import { chromium, devices, type Page } from 'playwright-core';
import { expect, inject } from 'vitest';
import type { Fault, LoggedRequest } from '../../local/server/http/Faults.ts';
import { accounts } from '../../local/server/sample/accounts.ts';
import { findChromium, TEST_ARGS } from '../../tools/chromium.mjs';
import { watchRequests } from './network.ts';
import { PagePool } from './PagePool.ts';

export interface OpenOptions {
  /** A space that another user is already in; without it a fresh one. */
  space?: Space;
  /** Starts logged in as this sample user, named by the part of the e-mail address before the "@". */
  as?: string;
  /** What the app finds in its local store, as after an earlier run. */
  stored?: Readonly<Record<string, unknown>>;
  /** Further entries of local storage, which the app reads as they stand. */
  plain?: Readonly<Record<string, string>>;
  /** What follows the page's address, such as "#/settings". */
  at?: string;
  locale?: 'en' | 'ru';
  width?: number;
  touch?: boolean;
  /** On the simulated phone. */
  phone?: boolean;
  /** Starts the page's clock at this time, or with `true` at the real one. It runs on, and `page.clock` can move it. */
  clock?: true | string | number;
  /** A name such as "Asia/Vladivostok"; without it, the time zone of the machine. */
  timeZone?: string;
  /** Takes the page's content policy away, which would stop scripts that came in with a text. */
  bypassCSP?: boolean;
  /** With slides and pulses. Most users of the tests ask for less motion: drawing it takes a fifth of their time. */
  motion?: boolean;
}

export interface OpenedApp {
  page: Page;
  space: Space;
  /** What the page wrote to its console as errors. An uncaught exception fails the test by itself. */
  errors: string[];
}

const PICTURES = 'node_modules/.cache/journeys';

let pool: Promise<PagePool> | undefined;
let exceptions: Error[] = [];

async function launch(): Promise<PagePool> {
  const args = [
    ...TEST_ARGS,
    // A camera that shows a test picture, and that every page may use.
    '--use-fake-device-for-media-stream',
    '--use-fake-ui-for-media-stream',
  ];
  const start = () => chromium.launch({ executablePath: findChromium(), args });
  // Once in some thousand starts, the browser crashes before it has opened a page.
  const browser = await start().catch(start);
  return new PagePool(browser, new URL(inject('url')).origin, async (page) => {
    await page.addInitScript(startAnimationsAtOnce);
    await page.addInitScript(drawWithoutBlur);
  });
}

export async function endTest({ name, result }: { name: string; result?: { state: string } }): Promise<void> {
  const pages = await pool;
  const hasFailed = result?.state === 'fail';
  if (hasFailed) {
    for (const [index, page] of pages!.pages().entries()) {
      const path = `${PICTURES}/${name.replace(/[^\p{L}\d]+/gu, '-')}-${index + 1}.png`;
      await page.screenshot({ path });
      console.log(`"${name}" ended like this: ${path}`);
    }
  }
  await pages?.takeBack(hasFailed);
  const thrown = exceptions;
  exceptions = [];
  expect(thrown, 'uncaught exceptions of the page').toEqual([]);
}

/** One test's own data on the local server, and direct access to it that bypasses the app. */
export class Space {
  readonly url: string;

  /** With `isBusy`, the sample has thousands of tasks; with `isHostile`, its texts hold markup and the like. */
  constructor({ isBusy = false, isHostile = false } = {}) {
    this.url = `${inject('url')}/s/${isBusy ? 'busy-' : ''}${isHostile ? 'hostile-' : ''}${randomUUID()}`;
  }

  /** Makes matching requests fail: `{ match: 'POST /nrs/task', nth: 2, drop: true }`. */
  async setFaults(...faults: Fault[]): Promise<void> {
    await this.ask('/faults', faults);
  }

  /** Removes the faults, and clears the log of requests. */
  async clearFaults(): Promise<void> {
    await fetch(`${this.url}/faults`, { method: 'DELETE' });
  }

  /** Lets the access tokens of all users run out. */
  async expireTokens(): Promise<void> {
    await this.ask('/faults', { expireTokens: true });
  }

  /** The requests so far whose method and path begin with this text: "PATCH /nrs/task". */
  async requests(start = ''): Promise<LoggedRequest[]> {
    const { requests } = await this.ask<{ requests: LoggedRequest[] }>('/faults');
    return requests.filter(({ method, path }) => `${method} ${path}`.startsWith(start));
  }

  /** The links that the server would have mailed. */
  async mails(): Promise<{ to: string; link: string }[]> {
    return (await this.ask<{ mails: { to: string; link: string }[] }>('/faults')).mails;
  }

  async countSockets(): Promise<number> {
    return (await this.ask<{ sockets: number }>('/faults')).sockets;
  }

  async logIn(name: string): Promise<object> {
    const { email, password } = accounts.find((account) => account.email.startsWith(`${name}@`))!;
    return this.ask('/nrs/login', { email, password });
  }

  private async ask<Answer>(path: string, body?: unknown): Promise<Answer> {
    const answer = await fetch(this.url + path, body ? { method: 'POST', body: JSON.stringify(body) } : {});
    return (await answer.json()) as Answer;
  }
}

/**
 * The app's animations begin at `performance.now()`. Journeys move that ahead, and `page.clock` goes on counting over a
 * reload, but the browser's own timeline does neither: what should slide away would stay until it has caught up.
 */
function startAnimationsAtOnce(): void {
  const native = Object.getOwnPropertyDescriptor(Animation.prototype, 'startTime')!;
  Object.defineProperty(Animation.prototype, 'startTime', {
    ...native,
    set(this: Animation, time: number | null) {
      const now = document.timeline.currentTime as number | null;
      native.set!.call(this, time === null || now === null ? time : Math.min(time, now));
    },
  });
}

/** Without a graphics card, each frame of a blurred background takes a core 60 ms. */
function drawWithoutBlur(): void {
  const sheet = new CSSStyleSheet();
  sheet.replaceSync('* { backdrop-filter: none !important }');
  document.adoptedStyleSheets.push(sheet);
}

/** Drawing seven times the pixels takes a phone's journey an eighth of its time. Only plans depend on them. */
const toPhone = (at: string) => ({
  ...devices['Pixel 7'],
  ...(at.startsWith('#/editor') ? {} : { deviceScaleFactor: 1 }),
});

/** Opens the app for one more user, who shares nothing with the others but the server. */
export async function openApp({
  space = new Space(),
  as,
  stored = {},
  plain = {},
  at = '',
  locale = 'en',
  width = 1280,
  touch,
  phone,
  clock,
  timeZone,
  bypassCSP,
  motion,
}: OpenOptions = {}): Promise<OpenedApp> {
  // The tests name the language themselves, whichever the user has.
  const values = as ? { 'app-lang': locale, ...stored, user: await space.logIn(as) } : stored;
  const entries = [
    ...Object.entries(values).map(([key, val]) => [`kv-${key}`, JSON.stringify({ val })] as const),
    ...Object.entries(plain),
  ];
  const page = await (
    await (pool ??= launch())
  ).take(
    {
      ...(phone ? toPhone(at) : { viewport: { width, height: 800 }, hasTouch: Boolean(touch) }),
      locale: locale === 'ru' ? 'ru-RU' : 'en-US',
      timezoneId: timeZone,
      bypassCSP,
      reducedMotion: motion ? 'no-preference' : 'reduce',
    },
    clock !== undefined,
  );
  if (clock !== undefined) await page.clock.install(clock === true ? {} : { time: clock });
  // Cheaper than `storageState`, which opens a further page. Only for the first load: a reload finds what the app left.
  const seeding = await page.context().addInitScript((seed) => {
    if (location.protocol !== 'http:') return;
    sessionStorage.clear();
    for (const [key, value] of seed) localStorage.setItem(key, value);
  }, entries);
  const errors: string[] = [];
  watchRequests(page);
  page.on('pageerror', (error) => exceptions.push(error));
  page.on('console', (message) => message.type() === 'error' && errors.push(message.text()));
  await page.goto(`${space.url}/${phone ? '?phone' : ''}${at}`);
  await seeding.dispose();
  return { page, space, errors };
}
