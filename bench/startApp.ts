import { randomUUID } from 'node:crypto';
import { chromium, type Page } from 'playwright-core';
import { connect } from '../local/server/http/connect.ts';
import { startServer } from '../local/server/main.ts';
import { accounts } from '../local/server/sample/accounts.ts';
import { buildApp } from '../tools/buildApp.mjs';
import { findChromium } from '../tools/chromium.mjs';

/** Serves the built app with new sample data. With `isBusy`, that has thousands of tasks. `admin` bypasses the app. */
export async function startApp({ isBusy = false } = {}) {
  const server = await startServer({ built: await buildApp() });
  const browser = await chromium.launch({ executablePath: findChromium() });
  const url = `${server.url}/s/${isBusy ? 'busy-' : ''}${randomUUID()}`;
  return { browser, url, admin: await connect(url, 'admin') };
}

/** Fills in the login page. */
export async function logIn(page: Page, { email, password } = accounts[0]!): Promise<void> {
  await page.getByLabel('Email').fill(email);
  await page.getByLabel('Password').fill(password);
  await page.keyboard.press('Enter');
}
