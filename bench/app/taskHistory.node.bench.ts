import type { Page } from 'playwright-core';
import { idOf } from '../../local/server/sample/idOf.ts';
import type { Bench } from '../Bench.ts';
import { logIn, startApp } from '../startApp.ts';

const EVENTS = 2000;
const TASK = idOf('task 1');

const { browser, url, admin } = await startApp();

async function openTask(): Promise<Page> {
  for (let index = 0; index < EVENTS; index++) {
    const patch = [{ op: 'add', path: index % 3 ? '/description' : '/dueDate', value: Date.now() + index }];
    await admin.send('PATCH', '/nrs/task', { ids: [TASK], patch });
  }
  const page = await (await browser.newContext()).newPage();
  await page.goto(`${url}/#/edit-task/task-id=${TASK}`);
  await logIn(page);
  await page.getByRole('dialog').waitFor();
  return page;
}

let opened: ReturnType<typeof openTask> | undefined;

export const longHistory: Bench = {
  name: `a task's history of ${EVENTS} events, from the requests to the screen`,
  unit: 'ms',
  limit: 1000,
  async run() {
    const page = await (opened ??= openTask());
    let release = () => {};
    const released = new Promise<void>((resolve) => (release = resolve));
    await page.route('**/nrs/event?*', async (route) => {
      await released;
      await route.continue();
    });
    await page.reload();
    await page.getByRole('tab', { name: /History|История/ }).click();
    await page.getByRole('dialog').getByRole('progressbar').waitFor();
    const shown = page.waitForFunction(() => document.querySelector('[role=dialog] li'));
    const startedAt = performance.now();
    release();
    await shown;
    const elapsedMs = performance.now() - startedAt;
    await page.unroute('**/nrs/event?*');
    return elapsedMs;
  },
  baseline: {
    name: 'its two requests alone',
    async run() {
      const startedAt = performance.now();
      const [task] = await admin.read<{ ancestry: string }[]>(`/task?ids=${TASK}`);
      await Promise.all([
        admin.read(`/event?objectId=${TASK}`),
        admin.read(`/event?ancestry=${task!.ancestry}/${TASK}:TASK`),
      ]);
      return performance.now() - startedAt;
    },
  },
};
