import { mkdirSync } from 'node:fs';
import { findChromium, installChromium } from './chromium.mjs';
import { installPackages } from './installPackages.mjs';

installPackages();
installChromium();
const { chromium } = await import('playwright-core');
const { runnerImport } = await import('vite');
const { buildApp } = await import('./buildApp.mjs');
const load = async (file) => (await runnerImport(file, { resolve: { tsconfigPaths: true } })).module;

const { startServer, accounts } = await load('./local/server/main.ts');
const { projects, sheets } = await load('./local/server/sample/places.ts');
const { tasks } = await load('./local/server/sample/tasks.ts');

const FOLDER = 'pictures';
const DESKTOP = { width: 1280, height: 720 };
const PHONE = { width: 390, height: 720 };
/** For transitions, and for what a page loads once the rest of it stands. */
const SETTLED_MS = 3000;

const planId = /([^/:]+):PLAN$/.exec(sheets.lighting.ancestry)[1];
const task = tasks.find(({ ancestry }) => ancestry.includes(sheets.lighting.id));
const pictures = [
  { name: 'plan', address: `editor/pl=${planId}`, shows: '.edit-toolbox', viewport: DESKTOP },
  { name: 'tasks', address: `project-remarks/pj=${projects.towerA.id}`, shows: 'text=Priya Nair', viewport: PHONE },
  { name: 'task', address: `edit-task/task-id=${task.id}`, shows: 'text=Cable tray', viewport: PHONE },
];

const server = await startServer({ built: await buildApp() });
const { email, password } = accounts.find((account) => account.email.startsWith('clarke@'));
const browser = await chromium.launch({ executablePath: findChromium() });
mkdirSync(FOLDER, { recursive: true });
for (const { name, address, shows, viewport } of pictures) {
  const page = await browser.newPage({ viewport, locale: 'en-US' });
  await page.goto(`${server.url}/s/main/`);
  await page.locator('#email').fill(email);
  await page.locator('#password').fill(password);
  await page.locator('#password').press('Enter');
  await page.locator('.project-row').first().waitFor();
  await page.evaluate((hash) => (location.hash = hash), address);
  await page.locator(shows).first().waitFor();
  await page.locator('.tq-plan-load-overflow').waitFor({ state: 'hidden' });
  await page.waitForTimeout(SETTLED_MS);
  await page.screenshot({ path: `${FOLDER}/${name}.png` });
  await page.close();
}
await browser.close();
await server.close();
process.exit();
