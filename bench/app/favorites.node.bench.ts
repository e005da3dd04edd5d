import { setTimeout as pause } from 'node:timers/promises';
import type { Page } from 'playwright-core';
import { entityPath } from '../../local/server/state/entityPath.ts';
import type { Item } from '../../local/server/state/Item.ts';
import { projects } from '../../local/server/sample/places.ts';
import type { Bench } from '../Bench.ts';
import { logIn, startApp } from '../startApp.ts';

const FAVORITES = 200;
const EVENTS = 100;
const ALONE = 10;

const { browser, url, admin } = await startApp();

interface Opened {
  page: Page;
  ids: string[];
}

async function openFavorites(): Promise<Opened> {
  const ids: string[] = [];
  for (let floor = 1; floor <= FAVORITES; floor++) {
    const work = { name: `Floor ${floor}`, parentId: projects.floors.id, parentType: 'project' };
    const made = (await admin.send('POST', '/nrs/project', work)).body as Item;
    await admin.send('POST', '/nrs/favorite', { ancestry: entityPath(made) });
    ids.push(made.id);
  }
  const page = await (await browser.newContext()).newPage();
  await page.goto(`${url}/#/favorite`);
  await logIn(page);
  await page.locator('.page-favorite .def-item', { hasText: `Floor ${FAVORITES}` }).waitFor();
  return { page, ids };
}

let opened: Promise<Opened> | undefined;
let round = 0;

/** Renames works, and returns how often the page has read the favourites until it shows the last name. */
async function countRefreshes(events: number, pauseMs: number): Promise<number> {
  const { page, ids } = await (opened ??= openFavorites());
  const name = `Round ${++round}`;
  let refreshes = 0;
  const count = (request: { url(): string }) => void (refreshes += Number(request.url().includes('entityType=plan')));
  page.on('request', count);
  for (const id of ids.slice(0, events)) {
    await admin.send('PATCH', '/nrs/project', { ids: [id], patch: [{ op: 'replace', path: '/name', value: name }] });
    await pause(pauseMs);
  }
  await page.waitForFunction(
    ([text, rows]) => document.querySelector('.page-favorite')!.textContent.split(text).length > rows,
    [name, events] as const,
  );
  await pause(500);
  page.off('request', count);
  return refreshes;
}

export const favorites: Bench = {
  name: `${FAVORITES} favourites, ${EVENTS} events in a burst`,
  unit: 'refreshes',
  limit: 2,
  run: () => countRefreshes(EVENTS, 0),
  baseline: { name: `${ALONE} events, each by itself`, run: () => countRefreshes(ALONE, 400) },
};
