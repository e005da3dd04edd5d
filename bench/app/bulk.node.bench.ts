import { setTimeout as pause } from 'node:timers/promises';
import { accounts } from '../../local/server/sample/accounts.ts';
import { projects } from '../../local/server/sample/places.ts';
import type { Bench } from '../Bench.ts';
import { logIn, startApp } from '../startApp.ts';

const MANY = 100;
/** After so long without a request, the app has read all that it wants to. */
const QUIET_MS = 1500;

const { browser, url, admin } = await startApp();

/** The app of somebody who looks at a page that shows nothing of what happens. */
async function watch() {
  const page = await (await browser.newContext()).newPage();
  await page.goto(`${url}/#/app-settings`);
  await logIn(page, accounts[1]);
  await page.locator('.page-app-settings').waitFor();
  await page.waitForLoadState('networkidle');
  return page;
}

let watching: ReturnType<typeof watch> | undefined;

/** How many requests the app sends because of what the colleague does. */
async function countRequests(act: () => Promise<unknown>): Promise<number> {
  const page = await (watching ??= watch());
  let [count, lastAt] = [0, Date.now()];
  page.on('request', () => {
    count++;
    lastAt = Date.now();
  });
  await act();
  lastAt = Date.now();
  while (Date.now() - lastAt < QUIET_MS) await pause(QUIET_MS / 10);
  page.removeAllListeners('request');
  return count;
}

async function makeWorks(count: number): Promise<string[]> {
  const make = async (_: unknown, index: number) => {
    const fields = { name: `Floor ${index}`, parentId: projects.house1.id, parentType: 'project' };
    return ((await admin.send('POST', '/nrs/project', fields)).body as { id: string }).id;
  };
  return Promise.all(Array.from({ length: count }, make));
}

async function restore(count: number): Promise<number> {
  const ids = await makeWorks(count);
  await countRequests(() => admin.send('DELETE', '/nrs/project', ids));
  return countRequests(() => admin.send('POST', '/nrs/archive/restore', { ids, type: 'project' }));
}

export const works: Bench = {
  name: `an open app, when a colleague restores ${MANY} works`,
  unit: 'requests',
  // The tasks are read work by work, since some may lie in schedules.
  maxRatio: 15,
  run: () => restore(MANY),
  baseline: { name: 'when he restores one', run: () => restore(1) },
};

let round = 0;

const invite = (count: number) => {
  round++;
  const add = (_: unknown, index: number) =>
    admin.send('POST', '/nrs/user', { name: `Рабочий ${index}`, email: `w${index}.${round}@site.example` });
  return countRequests(() => Promise.all(Array.from({ length: count }, add)));
};

export const people: Bench = {
  name: `an open app, when a colleague adds ${MANY} people`,
  unit: 'requests',
  maxRatio: 10,
  run: () => invite(MANY),
  baseline: { name: 'when he adds one', run: () => invite(1) },
};
