import { randomUUID } from 'node:crypto';
import { chromium } from 'playwright-core';
import { startServer } from '../local/server/main.ts';
import { accounts } from '../local/server/sample/accounts.ts';
import { projects } from '../local/server/sample/places.ts';
import { buildApp } from '../tools/buildApp.mjs';
import { findChromium } from '../tools/chromium.mjs';
import type { Bench } from './Bench.ts';

const TITLE = 'Ограждение лестничного марша';
const OPENINGS = 100;
/** Until then the app still loads and compiles code. */
const WARM_UP = 10;
const MEGABYTE = 1024 ** 2;

const server = await startServer({ built: await buildApp() });
const browser = await chromium.launch({
  executablePath: findChromium(),
  // The compilers go on adding code for hundreds of openings, which would hide what the app itself keeps.
  args: ['--js-flags=--no-sparkplug --no-maglev --no-turbofan'],
});

/** Opens and closes a task again and again. Returns the memory in use after the warm-up, and at the end. */
async function openOften(): Promise<{ first: number; last: number }> {
  const page = await (await browser.newContext()).newPage();
  await page.goto(`${server.url}/s/${randomUUID()}/#/project-remarks/pj=${projects.sectionA.id}`);
  await page.getByLabel('Email').fill(accounts[0]!.email);
  await page.getByLabel('Password').fill(accounts[0]!.password);
  await page.keyboard.press('Enter');

  const session = await page.context().newCDPSession(page);
  const measure = async () => {
    // The connected tools keep every logged value.
    await session.send('Runtime.discardConsoleEntries');
    await session.send('HeapProfiler.collectGarbage');
    return (await session.send('Runtime.getHeapUsage')).usedSize / MEGABYTE;
  };
  const states = page.locator('#task-state-radio-buttons');
  let first = 0;
  for (let opening = 1; opening <= WARM_UP + OPENINGS; opening++) {
    await page.getByText(TITLE).click();
    await states.waitFor();
    await page.keyboard.press('Escape');
    await states.waitFor({ state: 'detached' });
    if (opening === WARM_UP) first = await measure();
  }
  return { first, last: await measure() };
}

let measured: ReturnType<typeof openOften> | undefined;

export const memoryOfDialog: Bench = {
  name: `memory after ${OPENINGS} openings of the task dialog`,
  unit: 'MB',
  maxRatio: 1.1,
  run: async () => (await (measured ??= openOften())).last,
  baseline: { name: 'after the first ones', run: async () => (await (measured ??= openOften())).first },
};
