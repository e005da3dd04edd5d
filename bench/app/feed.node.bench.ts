import { randomUUID } from 'node:crypto';
import { chromium, type Page } from 'playwright-core';
import { connect } from '../../local/server/http/connect.ts';
import { startServer } from '../../local/server/main.ts';
import { idOf } from '../../local/server/sample/idOf.ts';
import { buildApp } from '../../tools/buildApp.mjs';
import { findChromium } from '../../tools/chromium.mjs';
import type { Bench } from '../Bench.ts';
import { logIn } from '../startApp.ts';

const QUESTION = 'Отметка низа лифтовой шахты';
const FEED = idOf(`question ${QUESTION}`);
const POSTS = 500;
const LETTERS = 60;
const PICTURES = 6;
const OPENINGS = 30;
const MEGABYTE = 1024 ** 2;

const server = await startServer({ built: await buildApp() });
const launch = (...args: string[]) => chromium.launch({ executablePath: findChromium(), args });
const browser = await launch();
// The compilers go on adding code for hundreds of openings, which would hide what the app itself keeps.
const plainBrowser = await launch('--js-flags=--no-sparkplug --no-maglev --no-turbofan');

async function openFeed(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Посмотреть ленту' }).click();
  await page.locator('#input-feed').waitFor();
}

/** Opens the form of a new space, whose feed has these posts. */
async function openForm(bodies: readonly object[], within = browser): Promise<Page> {
  const space = `${server.url}/s/${randomUUID()}`;
  const admin = await connect(space, 'admin');
  for (const post of bodies) await admin.send('POST', '/platform/feed/posts', { feedId: FEED, ...post });
  const page = await (await within.newContext()).newPage();
  await page.goto(`${space}/#/formInstance-instances/form-id=${idOf('form question')}`);
  await logIn(page);
  await page.getByText(QUESTION).click();
  return page;
}

/** The median time in which a letter is typed and laid out. */
async function timeLetters(count: number): Promise<number> {
  const message = (_: unknown, index: number) => ({ type: 'message', body: { message: `Секция ${index}, готово` } });
  const page = await openForm(Array.from({ length: count }, message));
  // One page with all posts, instead of scrolling for minutes.
  await page.route(/feed\/feeds/, (route) =>
    route.continue({ url: route.request().url().replace('before=7', 'before=500') }),
  );
  await openFeed(page);
  if (count) await page.waitForFunction((all) => document.querySelectorAll('#scroll li').length === all, count);
  await page.locator('#input-feed').focus();
  const times = await page.evaluate(async (letters) => {
    const measured: number[] = [];
    for (let letter = 0; letter < letters; letter++) {
      const startedAt = performance.now();
      document.execCommand('insertText', false, 'а');
      document.body.getBoundingClientRect();
      measured.push(performance.now() - startedAt);
      await new Promise(requestAnimationFrame);
    }
    return measured;
  }, LETTERS);
  await page.context().close();
  return times.toSorted((a, b) => a - b)[LETTERS >> 1]!;
}

export const letterInFullFeed: Bench = {
  name: `a letter typed below ${POSTS} posts`,
  unit: 'ms',
  maxRatio: 1.5,
  run: () => timeLetters(POSTS),
  baseline: { name: 'below an empty feed', run: () => timeLetters(0) },
};

/** Opens and closes a feed with pictures again and again. Returns the memory after the first time and the last. */
async function openOften(): Promise<{ first: number; last: number }> {
  const picture = { type: 'file', body: { attachments: [idOf('document parapet')] } };
  const page = await openForm(
    Array.from({ length: PICTURES }, () => picture),
    plainBrowser,
  );
  const session = await page.context().newCDPSession(page);
  const measure = async () => {
    // The connected tools keep every logged value.
    await session.send('Runtime.discardConsoleEntries');
    await session.send('HeapProfiler.collectGarbage');
    const usage = await session.send('Runtime.getHeapUsage');
    // Pictures lie outside the heap of scripts.
    return (usage.usedSize + usage.embedderHeapUsedSize + usage.backingStorageSize) / MEGABYTE;
  };
  let first = 0;
  for (let opening = 1; opening <= OPENINGS; opening++) {
    await openFeed(page);
    await page
      .locator('#scroll img[alt="Парапет.png"]')
      .nth(PICTURES - 1)
      .waitFor();
    await page.keyboard.press('Escape');
    await page.locator('#input-feed').waitFor({ state: 'detached' });
    if (opening === 1) first = await measure();
  }
  return { first, last: await measure() };
}

let measured: ReturnType<typeof openOften> | undefined;

export const memoryOfFeed: Bench = {
  name: `memory after ${OPENINGS} openings of a feed with pictures`,
  unit: 'MB',
  maxRatio: 1.1,
  run: async () => (await (measured ??= openOften())).last,
  baseline: { name: 'after the first one', run: async () => (await (measured ??= openOften())).first },
};
