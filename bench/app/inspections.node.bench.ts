import { randomUUID } from 'node:crypto';
import { accounts } from '../../local/server/sample/accounts.ts';
import { idOf } from '../../local/server/sample/idOf.ts';
import type { Bench } from '../Bench.ts';
import { startApp } from '../startApp.ts';

const REQUESTS = 300;
const CREATIONS = 20;
const QUIET_MS = 3000;
const TICK_MS = 4;
/** About 5 KB. */
const ANSWER = 'Оси 1–4, до установки второго щита. '.repeat(80);

const { browser, url, admin } = await startApp({ isBusy: true });
const { send } = admin;

const ids = Array.from({ length: REQUESTS }, (_, index) => idOf(`inspection instance ${index + 1}`));
await send('PATCH', '/platform/form-instances', { ids, patch: [{ op: 'add', path: '/data/answer', value: ANSWER }] });

/** All cards of the list, with all hooks. */
async function openList() {
  const page = await (await browser.newContext()).newPage();
  const { email, password } = accounts[0]!;
  const { body } = await send('POST', '/nrs/login', { email, password });
  await page.addInitScript((val) => {
    localStorage.setItem('kv-user', JSON.stringify({ val }));
    localStorage.setItem('isOpenOnboardingSchedule', 'false');
  }, body);
  await page.goto(`${url}/#/schedule`);
  await page.waitForFunction((count) => {
    scrollTo(0, document.body.scrollHeight);
    return document.querySelectorAll('[data-ui-test=inspectionRequest]').length >= count;
  }, REQUESTS);
  // At the end of the list, each new request would push an old one out of it, which is then read as a further page.
  await page.evaluate(() => scrollTo(0, 0));
  return page;
}

const page = await openList();

/** All at once, after their forms. */
async function create(count: number): Promise<void> {
  const common = { createdDate: Date.now(), owner: accounts[0]!.id, title: 'Армирование' };
  const made = Array.from({ length: count }, () => ({ ...common, id: randomUUID(), formInstanceId: randomUUID() }));
  const formId = idOf('form inspection-request');
  for (const { formInstanceId: id } of made) {
    await send('POST', '/platform/form-instances', { ...common, id, formId, data: { work: common.title } });
  }
  const status = idOf('inspection_statuses  Новая');
  const add = (request: object) =>
    send('POST', '/platform/inspection-schedule-requests', { ...request, status, reviewers: [] });
  await Promise.all(made.map(add));
}

/** Counts the requests for the list, and the longest time for which the page could not have answered. */
async function watch(work: () => Promise<unknown>): Promise<{ reads: number; haltMs: number }> {
  let reads = 0;
  const onRequest = (request: { url(): string }) => {
    if (new URL(request.url()).pathname.endsWith('/inspection-schedule-requests/search')) reads++;
  };
  page.on('request', onRequest);
  const halt = page.evaluate(
    ([quietMs, tickMs]) =>
      new Promise<number>((resolve) => {
        let last = performance.now();
        let longest = 0;
        const timer = setInterval(() => {
          longest = Math.max(longest, performance.now() - last);
          last = performance.now();
        }, tickMs);
        setTimeout(() => {
          clearInterval(timer);
          resolve(longest);
        }, quietMs);
      }),
    [QUIET_MS, TICK_MS] as const,
  );
  await work();
  const haltMs = await halt;
  page.off('request', onRequest);
  return { reads, haltMs };
}

/** Cards look different in a wide window, so all of them are drawn again. */
async function drawAll(): Promise<void> {
  for (const width of [900, 1280]) await page.setViewportSize({ width, height: 800 });
}

export const halts: Bench = {
  name: `the longest halt while ${CREATIONS} requests join ${REQUESTS} cards`,
  unit: 'ms',
  limit: 100,
  run: async () => (await watch(() => create(CREATIONS))).haltMs,
  baseline: { name: 'while all cards are drawn again', run: async () => (await watch(drawAll)).haltMs },
};

export const reads: Bench = {
  name: `how often ${CREATIONS} new requests reload the list`,
  unit: 'reads',
  limit: 3,
  run: async () => (await watch(() => create(CREATIONS))).reads,
  baseline: { name: 'one new request', run: async () => (await watch(() => create(1))).reads },
};
