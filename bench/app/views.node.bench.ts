import { randomUUID } from 'node:crypto';
import { chromium } from 'playwright-core';
import { connect } from '../../local/server/http/connect.ts';
import { startServer } from '../../local/server/main.ts';
import { accounts } from '../../local/server/sample/accounts.ts';
import { idOf } from '../../local/server/sample/idOf.ts';
import { buildApp } from '../../tools/buildApp.mjs';
import { findChromium } from '../../tools/chromium.mjs';
import type { Bench } from '../Bench.ts';
import { openOften, WITHOUT_COMPILERS } from '../openOften.ts';

/** In turn: rows, cards, a tree, and a model. */
const VIEWS = ['remarks', 'photos', 'building', 'documents'];
const MODEL = 'Каркас корпуса 1';
const ROUNDS = 8;

/** Changes from view to view. Returns the memory after the warm-up, and after all changes. */
async function changeViews(): Promise<{ first: number; last: number }> {
  const server = await startServer({ built: await buildApp() });
  const browser = await chromium.launch({ executablePath: findChromium(), args: [WITHOUT_COMPILERS] });
  const page = await (await browser.newContext({ viewport: { width: 1440, height: 900 } })).newPage();
  const url = `${server.url}/s/${randomUUID()}`;
  const { email, password } = accounts[0]!;
  const user = await (await connect(url, 'admin')).send('POST', '/nrs/login', { email, password });
  await page.addInitScript((val) => localStorage.setItem('kv-user', JSON.stringify({ val })), user.body);
  await page.goto(`${url}/#/view-list`);

  return openOften(
    page,
    ROUNDS,
    async () => {
      for (const view of VIEWS) {
        await page.evaluate((id) => void (location.hash = `#/view/view-id=${id}`), idOf(`view ${view}`));
        if (view === 'documents') {
          await page.getByText(MODEL).click();
          await page.locator('[data-ui-test=modelViewer][aria-busy=false] canvas').waitFor();
        } else await page.locator('[data-ui-test=viewItem]').nth(2).waitFor();
      }
    },
    { withMedia: true },
  );
}

let measured: ReturnType<typeof changeViews> | undefined;

export const memoryOfViews: Bench = {
  name: `memory after ${ROUNDS * VIEWS.length} changes of view, models among them`,
  unit: 'MB',
  maxRatio: 1.1,
  run: async () => (await (measured ??= changeViews())).last,
  baseline: { name: 'after the first ones', run: async () => (await (measured ??= changeViews())).first },
};
