import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { connect } from '../../local/server/http/connect.ts';
import { projects, sheets } from '../../local/server/sample/places.ts';
import { entityPath } from '../../local/server/state/entityPath.ts';
import type { Item } from '../../local/server/state/Item.ts';
import type { PublicApi } from '../../src/drawing-core/engine/PublicApi.ts';
import { openApp, Space } from '../steps/journey.ts';
import { tap } from '../steps/olderPages.ts';
import { awaitSheet, choose, drag } from '../steps/planEditor.ts';

declare const fenPoint: PublicApi;

const { model } = sheets;
const at = `#/editor/pl=${/([^/:]+):PLAN$/.exec(model.ancestry!)![1]}/st=${model.id}`;
const files = `/storage/${String(model.urlConverted)}/html5`;

/** How many figures the sheet's own drawing has, and all that was added to it or has a status. */
const contents = (page: Page) =>
  page.evaluate(() => {
    const added: string[] = [];
    fenPoint.processDynamicElements((part) => void added.push(part.getId()));
    const own = fenPoint.elements().filter((part) => !added.includes(part.getId()));
    const states = own.filter((part) => ['accepted', 'completed'].includes(part.propLayerNameFull()));
    return { figures: own.length, states: states.length, added: added.toSorted() };
  });

const view = (page: Page) => page.evaluate(() => [fenPoint.zoom(), fenPoint.offset()]);

test('what a sheet could not load comes by itself and once; a move of its project disturbs nobody', async () => {
  const space = new Space();
  const orlova = await connect(space.url, 'orlova');
  const ancestry = entityPath(model);
  const points = [
    { x: 900, y: 900 },
    { x: 1100, y: 1000 },
  ];
  const content = { name: 'anno-box', type: 'annotation', points, styles: { strokeStyle: '#d32f2f', lineWidth: 2 } };
  await orlova.send('POST', '/nrs/annotation', { ancestry, content });
  const { page: sound } = await openApp({ as: 'orlova', space, at });
  await awaitSheet(sound);
  const whole = await contents(sound);
  expect([whole.states, whole.added.length]).toEqual([3, 3]);

  const busy = { status: 503 };
  await space.setFaults(
    { match: 'GET */task*', ...busy },
    { match: 'GET */annotation*', ...busy },
    { match: 'GET */bim*', ...busy },
    { match: `GET ${files}/drawing-0.json`, ...busy },
  );
  const { page } = await openApp({ as: 'orlova', space, at, width: 1440 });
  await awaitSheet(page);
  const gaps = page.getByText('This sheet is not fully loaded');
  await gaps.waitFor();
  expect(await contents(page)).not.toEqual(whole);
  await tap(page.locator('.tool-el-scaleTool'));
  await tap(page.locator('[data-ui-test="scaleBtn150"]'));
  const before = await view(page);

  await space.clearFaults();
  const { body: task } = await orlova.send('POST', '/nrs/task', { title: 'Скол', ancestry, points: [points[0]] });
  await gaps.waitFor({ state: 'hidden' });
  const added = [...whole.added, (task as Item).id].toSorted();
  expect(await contents(page)).toEqual({ ...whole, added });

  await choose(page, 'tasks', 'simple-task');
  await drag(page, [1400, 950]);
  await page.locator('.manual-create').waitFor();
  const loaded = await space.requests('GET /storage/sheets');
  const { id, ancestry: former } = projects.sectionB;
  const target = former!.replace(/\/[^/]+$/, '');
  const moved = target + ancestry.slice(former!.length);
  const patch = [{ op: 'replace', path: '/ancestry', value: target }];
  await (await connect(space.url, 'admin')).send('PATCH', '/nrs/project', { ids: [id], patch });
  const isRead = async () => (await space.requests('GET')).some(({ query }) => JSON.stringify(query).includes(moved));
  await expect.poll(isRead).toBe(true);
  await tap(page.locator('.manual-create'));
  await expect.poll(() => orlova.read<Item[]>(`/task?parentPath=${moved}`)).toHaveLength(4);
  expect(await contents(page)).toMatchObject({ ...whole, added: { length: 5 } });
  expect([await view(page), await space.requests('GET /storage/sheets')]).toEqual([before, loaded]);
});
