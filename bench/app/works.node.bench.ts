import { setTimeout as pause } from 'node:timers/promises';
import type { Page } from 'playwright-core';
import { connect } from '../../local/server/http/connect.ts';
import { accounts } from '../../local/server/sample/accounts.ts';
import { projects } from '../../local/server/sample/places.ts';
import type { Bench } from '../Bench.ts';
import { startApp } from '../startApp.ts';

const WORKS = 500;
const EVENTS = 100;
const BURST_MS = 1000;

const { browser, url, admin } = await startApp({ isBusy: true });

/** Stops before the last key; the app gets ready while the user types. */
async function typeCredentials(at = ''): Promise<Page> {
  const page = await (await browser.newContext()).newPage();
  await page.goto(`${url}/${at}`);
  await page.getByLabel('Email').fill(accounts[0]!.email);
  await page.getByLabel('Password').pressSequentially(accounts[0]!.password, { delay: 80 });
  return page;
}

export const dashboard: Bench = {
  name: 'from the login to the counted projects (3,000 tasks)',
  unit: 'ms',
  limit: 1000,
  async run() {
    const page = await typeCredentials();
    const startedAt = performance.now();
    await page.keyboard.press('Enter');
    await page.waitForFunction(() =>
      document.querySelector('.kv-container:not(.kv-slide) .project-row:not(.is-uncounted)'),
    );
    const elapsedMs = performance.now() - startedAt;
    await page.context().close();
    return elapsedMs;
  },
  baseline: {
    name: 'its four requests alone',
    async run() {
      const startedAt = performance.now();
      const user = await connect(url, 'admin');
      const counts = `/extra/project?includeChild=true&ids=${projects.riverside.id},${projects.quay.id}`;
      for (const path of [`/permission?userId=${user.userId}`, '/project', counts]) await user.read(path);
      return performance.now() - startedAt;
    },
  },
};

/** A list that is scrolled to the end of its works, with one of them selected. */
async function openLongList() {
  const ids: string[] = [];
  for (let floor = 1; floor <= WORKS; floor++) {
    const work = { name: `Floor ${floor}`, parentId: projects.floors.id, parentType: 'project' };
    ids.push(((await admin.send('POST', '/nrs/project', work)).body as { id: string }).id);
  }
  const page = await typeCredentials(`#/project-works/pj=${projects.floors.id}`);
  await page.keyboard.press('Enter');
  await page.waitForFunction((count) => {
    scrollTo(0, document.body.scrollHeight);
    return document.querySelectorAll('.work-row').length === count;
  }, WORKS);
  await page.getByRole('checkbox', { name: 'Floor 490' }).check();
  await page.waitForFunction(() => !document.querySelector('.works .MuiSkeleton-root'));
  return { page, ids };
}

let longList: ReturnType<typeof openLongList> | undefined;
let round = 0;

/** Renames works behind the user's back, and watches his list until it shows the last of them. */
async function renameMany(count: number) {
  const { page, ids } = await (longList ??= openLongList());
  const top = await page.evaluate(() => scrollY);
  const mark = `round ${++round}`;
  let reloads = 0;
  page.on('request', (request) => void (reloads += Number(request.url().includes('ancestry='))));
  const longestFrame = page.evaluate(
    async ([text, wanted]) => {
      let longest = 0;
      const isShown = () => document.querySelector('.works')!.textContent.split(text).length > wanted;
      for (let before = performance.now(), isLast = false; !isLast; before = performance.now()) {
        isLast = isShown();
        if (document.querySelector('.project-works-list :is(.skeleton-rows, .MuiSkeleton-root)')) {
          throw new Error('rows or counters have gone blank');
        }
        await new Promise(requestAnimationFrame);
        longest = Math.max(longest, performance.now() - before);
      }
      return longest;
    },
    [mark, count] as const,
  );

  await Promise.all(
    ids.slice(0, count).map(async (id, index) => {
      await pause((index * BURST_MS) / count);
      const patch = [{ op: 'replace', path: '/name', value: `Floor ${index + 1}, ${mark}` }];
      await admin.send('PATCH', '/nrs/project', { ids: [id], patch });
    }),
  );
  const longestFrameMs = await longestFrame;
  await pause(500);
  page.removeAllListeners('request');
  const kept = [
    await page.evaluate(() => scrollY),
    await page.locator('.is-selected').count(),
    await page.locator('.work-row').count(),
  ];
  if (kept.join() !== [top, 1, WORKS].join())
    throw new Error(`position, selection and rows have become ${kept.join()}`);
  return { reloads, longestFrameMs };
}

export const reloads: Bench = {
  name: `${WORKS} works, ${EVENTS} events a second, nothing lost`,
  unit: 'reloads',
  limit: 2,
  run: async () => (await renameMany(EVENTS)).reloads,
  baseline: { name: 'one event', run: async () => (await renameMany(1)).reloads },
};

export const stutter: Bench = {
  name: 'the longest frame meanwhile',
  unit: 'ms',
  run: async () => (await renameMany(EVENTS)).longestFrameMs,
  baseline: { name: 'one event', run: async () => (await renameMany(1)).longestFrameMs },
};
