import type { Page } from 'playwright-core';
import { projects } from '../../local/server/sample/places.ts';
import type { Bench } from '../Bench.ts';
import { logIn, startApp } from '../startApp.ts';

const EVENTS = 40_000;
/** The app works on them in slices, so a quiet moment does not mean that it has finished. */
const TAKEN_OVER_MS = 20_000;
const ONE_TAKEN_OVER_MS = 1000;

const { browser, url, admin } = await startApp({ isBusy: true });

interface Missed {
  /** The socket that brings the server's events. */
  socket: WebSocket;
  tasks: { id: string; ancestry: string }[];
}

/** The list of works, with its socket at hand: a message of this size takes seconds through Playwright's own. */
async function openApp(): Promise<Page> {
  const page = await (await browser.newContext()).newPage();
  await page.addInitScript(() => {
    const Native = WebSocket;
    globalThis.WebSocket = class extends Native {
      constructor(address: string | URL) {
        super(address);
        if (String(address).includes('/ws/events')) Object.assign(globalThis, { socket: this });
      }
    };
  });
  await page.goto(`${url}/#/project-works/pj=${projects.riverside.id}`);
  await logIn(page);
  await page.locator('.work-row').first().waitFor();
  await page.waitForLoadState('networkidle');
  const tasks = await admin.read<Missed['tasks']>('/task');
  await page.evaluate((all) => void Object.assign(globalThis, { tasks: all }), tasks);
  return page;
}

let opened: Promise<Page> | undefined;
let round = 0;

/** The longest time for which the page does not answer, until it has taken over the last event. */
async function receive(count: number): Promise<number> {
  const page = await (opened ??= openApp());
  return page.evaluate(
    async ([wanted, run, periodMs]) => {
      const { socket, tasks } = globalThis as unknown as Missed;
      const events = Array.from({ length: wanted }, (_, index) => {
        const { id, ancestry } = tasks[index % tasks.length]!;
        const isComment = index % 4 === 0;
        const comment = { eventType: 'CREATE', objectType: 'comment', objectId: `comment-${run}-${index}` };
        return {
          id: `event-${run}-${index}`,
          createDate: Date.now(),
          initiator: 'colleague',
          ...(isComment ? comment : { eventType: 'UPDATE', objectType: 'task', objectId: id }),
          ancestry: isComment ? `${ancestry}/${id}:TASK` : ancestry,
          changes: isComment
            ? [{ field: 'text', value: '"Готово"' }]
            : [
                { field: 'title', value: `Стена ${run}.${index}` },
                { field: 'state', value: index % 3 ? 'completed' : 'opened' },
              ],
        };
      });
      const data = JSON.stringify(events);
      await new Promise((resolve) => setTimeout(resolve, 500));
      const start = performance.now();
      let [longestMs, last] = [0, start];
      socket.dispatchEvent(new MessageEvent('message', { data }));
      do {
        await new Promise((resolve) => setTimeout(resolve));
        const now = performance.now();
        longestMs = Math.max(longestMs, now - last);
        last = now;
      } while (last - start < periodMs);
      return longestMs;
    },
    [count, ++round, count > 1 ? TAKEN_OVER_MS : ONE_TAKEN_OVER_MS] as const,
  );
}

export const gap: Bench = {
  name: 'an open page after 40,000 missed events, longest halt',
  unit: 'ms',
  limit: 1000,
  run: () => receive(EVENTS),
  baseline: { name: 'one event', run: () => receive(1) },
};
