import { chromium, devices } from 'playwright-core';
import { connect } from '../../local/server/http/connect.ts';
import { startServer } from '../../local/server/main.ts';
import { accounts } from '../../local/server/sample/accounts.ts';
import { buildApp } from '../../tools/buildApp.mjs';
import { findChromium } from '../../tools/chromium.mjs';
import type { Bench } from '../Bench.ts';

const TASKS = 50_000;

const server = await startServer({ built: await buildApp() });
const space = `${server.url}/s/busy-offline`;
const browser = await chromium.launch({ executablePath: findChromium() });
const context = await browser.newContext({ ...devices['Pixel 7'], locale: 'en-US' });
const page = await context.newPage();

const { email, password } = accounts.find((account) => account.email.startsWith('admin@'))!;
const { body: user } = await (await connect(space, 'admin')).send('POST', '/nrs/login', { email, password });
const seed = await page.addInitScript((val) => {
  if (location.protocol === 'http:') localStorage.setItem('kv-user', JSON.stringify({ val }));
}, user);
await page.goto(`${space}/?phone`);
await seed.dispose();
await page.getByText(/Ready to work offline|Готово к работе в офлайне/).waitFor({ timeout: 120_000 });

/** Copies what the download has brought until the phone holds as many tasks as a large site has. */
await page.evaluate(async (count) => {
  const { realmDatabase } = globalThis.localPhone!;
  const tasks = await realmDatabase.read({ type: 'task', query: [] });
  for (let made = tasks.length; made < count; made += tasks.length) {
    const objects = tasks.map((task) => ({ ...task, id: `${String(task.id)}-${made}` }));
    await realmDatabase.create({ type: 'task', objects });
  }
}, TASKS);

/** The time until the projects stand there with the numbers of their tasks. */
async function start(isOffline: boolean): Promise<number> {
  await page.evaluate((isOn) => globalThis.localPhone!.setFlightMode(isOn), isOffline);
  const startedAt = performance.now();
  await page.reload({ waitUntil: 'commit' });
  await page.locator('.project-row:not(.is-uncounted)').first().waitFor();
  return performance.now() - startedAt;
}

export const offline: Bench = {
  name: 'phone: start without a network beside 50,000 tasks, to the counts',
  unit: 'ms',
  limit: 4000,
  run: () => start(true),
  baseline: { name: 'the start with a network', run: () => start(false) },
};
