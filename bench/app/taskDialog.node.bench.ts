import { randomUUID } from 'node:crypto';
import { chromium } from 'playwright-core';
import { startServer } from '../../local/server/main.ts';
import { projects } from '../../local/server/sample/places.ts';
import { buildApp } from '../../tools/buildApp.mjs';
import { findChromium } from '../../tools/chromium.mjs';
import type { Bench } from '../Bench.ts';
import { openOften, WITHOUT_COMPILERS } from '../openOften.ts';
import { logIn } from '../startApp.ts';

const TITLE = 'Ограждение лестничного марша';
const OPENINGS = 100;

const server = await startServer({ built: await buildApp() });
const browser = await chromium.launch({ executablePath: findChromium(), args: [WITHOUT_COMPILERS] });

async function openTasks() {
  const page = await (await browser.newContext()).newPage();
  await page.goto(`${server.url}/s/${randomUUID()}/#/project-remarks/pj=${projects.sectionA.id}`);
  await logIn(page);

  const states = page.locator('#task-state-radio-buttons');
  return openOften(page, OPENINGS, async () => {
    await page.getByText(TITLE).click();
    await states.waitFor();
    await page.keyboard.press('Escape');
    await states.waitFor({ state: 'detached' });
  });
}

let measured: ReturnType<typeof openTasks> | undefined;

export const memoryOfDialog: Bench = {
  name: `memory after ${OPENINGS} openings of the task dialog`,
  unit: 'MB',
  maxRatio: 1.1,
  run: async () => (await (measured ??= openTasks())).last,
  baseline: { name: 'after the first ones', run: async () => (await (measured ??= openTasks())).first },
};
