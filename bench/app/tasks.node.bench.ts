import { setTimeout as pause } from 'node:timers/promises';
import type { Page } from 'playwright-core';
import { entityPath } from '../../local/server/state/entityPath.ts';
import { accounts } from '../../local/server/sample/accounts.ts';
import { projects } from '../../local/server/sample/places.ts';
import type { Bench } from '../Bench.ts';
import { startApp } from '../startApp.ts';

const TASKS = 10_000;
const CARDS = 500;
const EVENTS = 100;
const BURST_MS = 2000;
const MOST_RELOADS = 8;
const MOST_COUNTS = 3;

const { browser, url, admin } = await startApp({ isBusy: true });
const path = entityPath(projects.riverside);

async function openList(): Promise<Page> {
  const page = await (await browser.newContext({ viewport: { width: 1280, height: 800 } })).newPage();
  const { email, password } = accounts[0]!;
  const user = await admin.send('POST', '/nrs/login', { email, password });
  await page.addInitScript((val) => localStorage.setItem('kv-user', JSON.stringify({ val })), user.body);
  await page.goto(`${url}/#/project-works/pj=${projects.riverside.id}`);
  await page.locator('.work-row').first().waitFor();
  return page;
}

/** Opens the list from another page of the project. Returns the time from the last answer to the first cards. */
const openTasks = (hash: string) =>
  new Promise<number>((resolve) => {
    const lastAnswer = () => {
      const answers = performance.getEntriesByType('resource') as PerformanceResourceTiming[];
      return Math.max(
        ...answers.filter(({ name }) => /task\/find|extra\/task/.test(name)).map((entry) => entry.responseEnd),
      );
    };
    new MutationObserver((_, observer) => {
      if (document.querySelectorAll('.task-card').length < 50 || !document.querySelector('.task-icons .x-icon-chat'))
        return;
      observer.disconnect();
      requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - lastAnswer())));
    }).observe(document, { childList: true, subtree: true });
    location.hash = hash;
  });

const listPath = `#/project-remarks/pj=${projects.riverside.id}`;

export const firstCards: Bench = {
  name: 'the first 50 of 3,000 tasks, after their last answer',
  unit: 'ms',
  limit: 150,
  async run() {
    const page = await openList();
    await page.waitForLoadState('networkidle');
    const elapsedMs = await page.evaluate(openTasks, listPath);
    await page.context().close();
    return elapsedMs;
  },
  baseline: {
    name: 'their two requests alone',
    async run() {
      const startedAt = performance.now();
      const found = await admin.read(`/task/find?parentPath=${path}&state=opened&limit=50&sort=createdDate:cba`);
      await admin.read(`/extra/task?ids=${found.map(({ id }) => id).join()}`);
      return performance.now() - startedAt;
    },
  },
};

/** A long list that is scrolled to its end, among many tasks of one contractor. */
async function openLongList() {
  const assignUsers = [admin.userId];
  for (let made = 0; made < TASKS; made += 100) {
    const bodies = Array.from({ length: 100 }, (_, index) => ({ title: `Crack ${made + index}`, assignUsers }));
    const create = (body: object) => admin.send('POST', '/nrs/task', { ...body, ancestry: path });
    await Promise.all(bodies.map(create));
  }
  const page = await openList();
  await page.evaluate((id) => {
    const filters = { assignUsers: { state: 1, value: id } };
    localStorage.setItem(`kv-task-filters-${id}`, JSON.stringify({ val: filters }));
  }, admin.userId);
  await page.evaluate((hash) => void (location.hash = hash), listPath);
  const cards = page.locator('.task-card');
  await cards.first().waitFor();
  while ((await cards.count()) < CARDS) {
    const shown = await cards.count();
    await page.locator('.task-more button').click();
    await page.waitForFunction((count) => document.querySelectorAll('.task-card').length > count, shown);
  }
  await page.waitForLoadState('networkidle');
  const found = await admin.read(
    `/task/find?parentPath=${path}&assignUser=${admin.userId}&sort=createdDate:cba&limit=${CARDS}`,
  );
  return { page, ids: found.map(({ id }) => String(id)) };
}

let longList: ReturnType<typeof openLongList> | undefined;
let round = 0;

/** Renames tasks behind the user's back. Returns the longest frame until his list shows the last name. */
async function renameMany(count: number): Promise<number> {
  const { page, ids } = await (longList ??= openLongList());
  const asked = { reloads: 0, counts: 0 };
  const onRequest = (request: { url(): string }) => {
    const { pathname, searchParams } = new URL(request.url());
    if (!pathname.endsWith('/task/find')) return;
    if (Number(searchParams.get('limit')) >= CARDS) asked.reloads++;
    // The counters ask about the end of each section, also of the closed ones.
    else if (searchParams.get('state') === 'verified') asked.counts += 1 / 2;
  };
  const frames = await page.evaluateHandle(() => {
    const seen = { longestMs: 0, isOver: false, scrollY };
    let before = performance.now();
    requestAnimationFrame(function next(now) {
      seen.longestMs = Math.max(seen.longestMs, now - before);
      before = now;
      if (!seen.isOver) requestAnimationFrame(next);
    });
    return seen;
  });
  page.on('request', onRequest);
  const title = `Renamed ${++round}`;
  await Promise.all(
    ids.slice(0, count).map(async (id, index) => {
      await pause((index * BURST_MS) / count);
      const patch = [{ op: 'replace', path: '/title', value: `${title}, ${index}` }];
      await admin.send('PATCH', '/nrs/task', { ids: [id], patch });
    }),
  );
  // Newest first, as the ids are. A search for the text would itself hold the page up.
  const lastCard = `.task-card:nth-child(${count}) .task-name`;
  await page.waitForFunction(
    ([selector, text]) => document.querySelector(selector)?.textContent === text,
    [lastCard, `${title}, ${count - 1}`] as const,
    { polling: 100 },
  );
  await page.waitForLoadState('networkidle');
  page.off('request', onRequest);
  const { longestMs, hasMoved } = await frames.evaluate((seen) => {
    seen.isOver = true;
    return { longestMs: seen.longestMs, hasMoved: seen.scrollY !== scrollY };
  });
  if (hasMoved) throw new Error('the list has scrolled');
  if (asked.reloads > MOST_RELOADS) throw new Error(`${asked.reloads} reloads of the section`);
  if (asked.counts > MOST_COUNTS) throw new Error(`the tasks were counted ${asked.counts} times`);
  return longestMs;
}

export const events: Bench = {
  name: `the longest frame of ${CARDS} cards under ${EVENTS} events in ${BURST_MS / 1000} s`,
  unit: 'ms',
  limit: 100,
  run: () => renameMany(EVENTS),
  baseline: { name: 'after one event', run: () => renameMany(1) },
};
