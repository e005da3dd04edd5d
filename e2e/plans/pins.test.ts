import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import type { PublicApi } from '../../src/drawing-core/engine/PublicApi.ts';
import type { TaskFigureData } from '../../src/viewer/tasks/TaskFigureData.ts';
import { connect } from '../../local/server/http/connect.ts';
import { entityPath } from '../../local/server/state/entityPath.ts';
import type { Item } from '../../local/server/state/Item.ts';
import { objectIdOn, sheets } from '../../local/server/sample/places.ts';
import { awaitSync } from '../steps/flightMode.ts';
import { openApp } from '../steps/journey.ts';
import { goTo } from '../steps/loginPage.ts';
import { rest, tap } from '../steps/olderPages.ts';
import { awaitSheet, choose, drag, locate, type Spot } from '../steps/planEditor.ts';
import { notice } from '../steps/projectPages.ts';

type Editor = typeof window & { fenPoint: PublicApi };

const editorOf = ({ id, ancestry }: Item) => `#/editor/pl=${/([^/:]+):PLAN$/.exec(ancestry!)![1]}/st=${id}`;

/** The colors of the pins that are shown, by the titles of their tasks. */
const pins = (page: Page) =>
  page.evaluate(() => {
    const shown: Record<string, string> = {};
    (window as Editor).fenPoint.processDynamicElements((part) => {
      const { task, styles } = part.data() as TaskFigureData;
      if (task && part.canDraw()) shown[String(task.title)] = String(styles.strokeStyle);
    });
    return shown;
  });

/** Where the pins stand, by the ids of their tasks. */
const tips = (page: Page) =>
  page.evaluate(() => {
    const shown: Record<string, number[]> = {};
    (window as Editor).fenPoint.processDynamicElements((part) => {
      const { id, task, points } = part.data() as TaskFigureData;
      if (task) shown[id!] = [Math.round(points[0]!.x), Math.round(points[0]!.y)];
    });
    return shown;
  });

const card = (page: Page, className: string) => page.locator(`.sheet-tip:visible .${className}`);
const tasksOf = async (url: string, { id, type, ancestry }: Item) =>
  (await connect(url, 'orlova')).read<Item[]>(`/task?parentPath=${ancestry}/${id}:${type.toUpperCase()}`);

/** The dialog of the new task opens, to be filled in. */
async function createByHand(page: Page): Promise<void> {
  await tap(page.locator('.manual-create'));
  await page.getByRole('dialog').locator('textarea').first().waitFor();
  await page.keyboard.press('Escape');
  await page.getByRole('dialog').locator('textarea').first().waitFor({ state: 'detached' });
  await rest(page);
}

const OPENED = '#e26a43';
const COMPLETED = '#f3d42c';
const [TUBES, WALL] = ['Нет гильз под стояки К1', 'Отклонение стены от вертикали, ось Г'];

test.each([
  { locale: 'en', width: 1440 },
  { locale: 'ru', phone: true },
] as const)('tasks are pinned by hand, from a norm and as a clone: $locale', async (how) => {
  const { page, space, errors } = await openApp({ ...how, as: 'orlova', at: editorOf(sheets.typicalFloor) });
  // From then on the phone searches its own copy.
  if ('phone' in how) await awaitSync(page);
  await awaitSheet(page);
  await tap(page.locator('.tool-el-scaleTool'));
  await tap(page.locator('[data-scale="50"]'));
  await drag(page, [1400, 900], [1360, 880]);
  const known = await pins(page);
  expect(known).toEqual({ [TUBES]: OPENED, [WALL]: OPENED });
  const position = () => page.evaluate(() => (history.state as { position: number }).position);
  const start = await position();

  const place = async (from: Spot, to: Spot) => {
    await choose(page, 'tasks', 'simple-task');
    await drag(page, from, to);
    await page.locator('.page-task-create-popup').waitFor();
    await rest(page);
  };
  await place([1400, 950], [1420, 970]);
  await tap(page.locator('.page-task-create-popup .btn-close'));
  await expect.poll(() => pins(page)).toEqual(known);

  await tap(page.locator('.tool-el-move'));
  await place([1400, 950], [1420, 970]);
  await createByHand(page);
  await expect.poll(() => pins(page)).toEqual({ ...known, '': OPENED });
  // One step back leaves the plan.
  expect(await position()).toBe(start);
  await place([1590, 1090], [1600, 1100]);
  await tap(page.locator('.template-row', { hasText: 'ПП 14-2022' }));
  await page.locator('.page-task-create-popup .search-field').fill('стяжки');
  await expect.poll(() => page.locator('.template-row .template-title').allTextContents()).toEqual(['Ровность стяжки']);
  await tap(page.locator('.template-row', { hasText: 'Ровность стяжки' }));
  await expect.poll(() => card(page, 'place-title').last().textContent()).toBe('Ровность стяжки');

  // The number comes from the server, and the counts follow what others write.
  await expect.poll(() => card(page, 'place-title-sub').textContent()).toMatch(/^\d+$/);
  const made = (await tasksOf(space.url, sheets.typicalFloor)).find(({ title }) => title === 'Ровность стяжки')!;
  const clarke = await connect(space.url, 'clarke');
  await expect.poll(() => card(page, 'comments').textContent()).toBe('0');
  const act = [{ op: 'add', path: '/actNumber', value: '7' }];
  await clarke.send('PATCH', '/nrs/task', { ids: [made.id], patch: act });
  await clarke.send('POST', '/nrs/comment', { text: 'Проверю завтра', parentId: made.id, parentType: 'task' });
  await expect.poll(() => card(page, 'comments').textContent()).toBe('1');

  await tap(card(page, 'do-clone-task'));
  await drag(page, [1700, 900]);
  await expect.poll(async () => (await tasksOf(space.url, sheets.typicalFloor)).length).toBe(5);

  await page.reload();
  await awaitSheet(page);
  const stored = await tasksOf(space.url, sheets.typicalFloor);
  // The act says that the source was repaired.
  expect(stored.filter(({ actNumber }) => actNumber).map(({ id }) => id)).toEqual([made.id]);
  const points = stored.map((task) => (task.points as object[])[0]);
  const zoom = 0.5;
  for (const [x, y] of [
    [1420, 970],
    [1600, 1100],
    [1700, 900],
  ] as const) {
    const near = (value: number) => expect.closeTo(value, -Math.log10(2 / zoom)) as number;
    expect(points).toContainEqual({ x: near(x), y: near(y) });
  }

  // What is typed into the dialog is not meant for the plan.
  await drag(page, [1600, 1090]);
  await tap(card(page, 'do-open-task'));
  await page.getByRole('dialog').locator('textarea, input').last().focus();
  await page.keyboard.press('Delete');
  await rest(page);
  await expect.poll(async () => Object.keys(await pins(page))).toHaveLength(4);
  expect(errors).toEqual([]);
});

test('pins follow what others do, also for a user who may remove nothing', async () => {
  const { page, space } = await openApp({ as: 'clarke', at: editorOf(sheets.typicalFloor), phone: true });
  await awaitSheet(page);
  const orlova = await connect(space.url, 'orlova');
  const [wall, tubes] = await tasksOf(space.url, sheets.typicalFloor);
  const patch = (id: string, path: string, value: unknown) =>
    orlova.send('PATCH', '/nrs/task', { ids: [id], patch: [{ op: 'add', path, value }] });

  await patch(wall!.id, '/state', 'completed');
  await expect.poll(() => pins(page)).toEqual({ [TUBES]: OPENED, [WALL]: COMPLETED });
  await patch(wall!.id, '/points', [{ x: 1500, y: 1200 }]);
  const tipOf = (id: string) =>
    page.evaluate((taskId) => (window as Editor).fenPoint.getElementById(taskId)!.getBoundingBox().maxy, id);
  await expect.poll(() => tipOf(wall!.id)).toBe(1200);
  await drag(page, [1500, 1190]);
  await expect.poll(() => card(page, 'place-title').last().textContent()).toBe(WALL);
  await patch(wall!.id, '/state', 'verified');
  await expect.poll(() => card(page, 'place-title').count()).toBe(0);

  const ancestry = entityPath(sheets.typicalFloor);
  await orlova.send('POST', '/nrs/task', { title: 'Скол', ancestry, points: [{ x: 900, y: 900 }] });
  await expect.poll(() => pins(page)).toEqual({ [TUBES]: OPENED, Скол: OPENED });
  await orlova.send('DELETE', '/nrs/task', [tubes!.id]);
  await expect.poll(() => pins(page)).toEqual({ Скол: OPENED });
  await expect.poll(() => page.locator('.notistack-SnackbarContainer [role=alert]').count()).toBe(0);
  const writes = await space.requests();
  expect(writes.filter(({ method, path }) => method !== 'GET' && path.includes('task'))).toHaveLength(5);
});

test('who may remove only his own tasks keeps the others on the sheet, and is told once', async () => {
  const { page, space } = await openApp({ as: 'petrov', at: editorOf(sheets.typicalFloor), width: 1440 });
  await awaitSheet(page);
  await notice(page, 'Filters are on').waitFor();
  await tap(page.locator('.tq-layers'));
  await tap(page.locator('.page-layers [role=switch]:visible').first());
  await tap(page.locator('.page-layers .btn-close'));
  await expect.poll(() => pins(page)).toEqual({});
  await choose(page, 'tasks', 'simple-task');
  await drag(page, [1400, 950]);
  await createByHand(page);
  // He has hidden the open tasks, filters for his own, and yet sees the pin that he has just placed.
  await expect.poll(() => pins(page)).toEqual({ [WALL]: OPENED, '': OPENED });
  await page.reload();
  await awaitSheet(page);
  await expect.poll(() => pins(page)).toEqual({ [WALL]: OPENED, '': OPENED });

  await tap(page.locator('.tool-el-select'));
  await drag(page, [100, 100], [2900, 1900]);
  await tap(page.locator('[action=remove]'));
  await tap(page.getByRole('button', { name: 'OK', exact: true }));
  await notice(page, /No access to remove|Нет прав на удаление/).waitFor();
  await expect.poll(() => page.locator('.notistack-SnackbarContainer [role=alert]').count()).toBe(1);
  await expect.poll(() => pins(page)).toEqual({ [WALL]: OPENED });
  await expect.poll(async () => (await tasksOf(space.url, sheets.typicalFloor)).length).toBe(2);
});

test('a refused pin leaves the sheet, and a refused removal brings it back', async () => {
  const { page, space } = await openApp({ as: 'orlova', at: editorOf(sheets.typicalFloor), width: 1440 });
  await awaitSheet(page);
  const known = await pins(page);
  await space.setFaults(
    { match: 'POST /nrs/task', nth: 1, status: 403 },
    { match: 'DELETE /nrs/task', nth: 1, status: 403 },
  );
  await choose(page, 'tasks', 'simple-task');
  await drag(page, [1400, 950]);
  await tap(page.locator('.manual-create'));
  await notice(page, /Error creating|Не удалось создать/).waitFor();
  await expect.poll(() => pins(page)).toEqual(known);

  await tap(page.locator('.tool-el-select'));
  await drag(page, [1060, 260]);
  // The task would go with its pin.
  for (const answer of ['Cancel', 'OK']) {
    await page.keyboard.press('Delete');
    await tap(page.getByRole('button', { name: answer, exact: true }));
  }
  await expect.poll(() => space.requests('DELETE /nrs/task')).toHaveLength(1);
  await expect.poll(() => pins(page)).toEqual(known);
});

test("a building's object shows its properties, its status and its tasks", async () => {
  const at = editorOf(sheets.model);
  const { page, space } = await openApp({ as: 'orlova', at, width: 1440 });
  const { page: colleague } = await openApp({ as: 'clarke', at, space, phone: true });
  await Promise.all([awaitSheet(page), awaitSheet(colleague)]);
  const id = objectIdOn(sheets.model, 'door-104');
  const stateOn = (each: Page) =>
    each.evaluate((objectId) => {
      const part = (window as Editor).fenPoint.getElementById(objectId)!;
      return [part.propLayerNameFull(), part.getDrawParams().strokeStyle];
    }, id);
  const box = await page.evaluate(
    (objectId) => (window as Editor).fenPoint.getElementById(objectId)!.getBoundingBox(),
    id,
  );
  const tapDoor = () => drag(page, [box.minx + 10, box.miny + box.h / 2]);
  const [x, y] = await locate(page, [box.minx + box.w * 0.6, box.miny]);
  const edge = async () =>
    (await page.screenshot({ clip: { x: x - 2, y: y - 2, width: 4, height: 4 } })).toString('base64');

  const unlit = await edge();
  await tapDoor();
  await expect.poll(edge).not.toBe(unlit);
  await expect.poll(() => card(page, 'tasks-count').textContent()).toBe('1');
  await tap(card(page, 'do-open-object'));
  const popup = page.locator('.page-bim-object');
  await expect
    .poll(() => popup.locator('.bim-category h2').allTextContents())
    .toEqual(['Общие', 'Пожарная безопасность']);
  await tap(popup.locator('.select-bim-status .select-button'));
  await tap(popup.locator('.select-bim-status .li-content').last());
  await expect.poll(() => stateOn(colleague)).toEqual(['accepted', '#5dae4b']);
  await popup
    .locator('.bim-fact:visible', { hasText: /status Accepted|Принято/ })
    .last()
    .waitFor();

  await tap(popup.locator('.do-switch-remarks'));
  await popup.getByText('Дверь не закрывается').waitFor();
  await expect.poll(() => popup.locator('.title-open-count').textContent()).toBe('1');
  await tap(popup.locator('.do-switch-props'));
  await tap(popup.locator('.btn-close'));
  await goTo(page, `${at}/bim-object=bim-object/bObj=${id}/show-tasks=true`);
  await popup.getByText('Дверь не закрывается').waitFor();
  await tap(popup.locator('.btn-close'));

  await tapDoor();
  await tap(card(page, 'do-create-bim-task'));
  await drag(page, [1330, 760]);
  await createByHand(page);
  await rest(page);
  await page.reload();
  await awaitSheet(page);
  await expect.poll(() => stateOn(page)).toEqual(['accepted', '#5dae4b']);
  await tapDoor();
  await expect.poll(() => card(page, 'tasks-count').textContent()).toBe('2');

  // A task about an object stays at its object.
  await tap(card(page, 'do-open-object'));
  await tap(popup.locator('.do-switch-remarks'));
  await tap(popup.getByText('Дверь не закрывается'));
  const plan = page.getByRole('dialog').getByRole('group', { name: 'Plan', exact: true });
  await plan.getByText(/./).first().waitFor();
  await expect.poll(() => plan.getByRole('button', { name: /Delete|Select/ }).isDisabled()).toBe(true);
});

test('two users place pins on one sheet at once: each sees both', async () => {
  const at = editorOf(sheets.typicalFloor);
  const { page, space } = await openApp({ as: 'orlova', at, width: 1440 });
  const { page: colleague } = await openApp({ as: 'clarke', at, space, phone: true });
  const pages = [page, colleague];
  await Promise.all(pages.map(awaitSheet));
  await Promise.all(
    pages.map(async (each, index) => {
      await choose(each, 'tasks', 'simple-task');
      await drag(each, [1400 + 200 * index, 950]);
      await createByHand(each);
    }),
  );
  for (const each of pages) await expect.poll(async () => Object.keys(await tips(each)).length).toBe(4);
  await expect.poll(() => tips(page)).toEqual(await tips(colleague));
  await expect.poll(() => tasksOf(space.url, sheets.typicalFloor)).toHaveLength(4);
});
