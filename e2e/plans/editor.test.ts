import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { idOf } from '../../local/server/sample/idOf.ts';
import { projects } from '../../local/server/sample/places.ts';
import { connect } from '../../local/server/http/connect.ts';
import type { PublicApi } from '../../src/drawing-core/engine/PublicApi.ts';
import { openApp, Space } from '../steps/journey.ts';
import { goTo } from '../steps/loginPage.ts';
import { holdBack, waitUntilQuiet } from '../steps/network.ts';
import { rest, tap } from '../steps/olderPages.ts';
import { added, awaitSheet, choose, drag, planId, sheetId } from '../steps/planEditor.ts';
import { addressOf, notice } from '../steps/projectPages.ts';

declare const fenPoint: PublicApi;

const ARCHITECTURE = 'АР — архитектурные решения';
const folder = { id: idOf(`folder ${projects.sectionA.id} ${ARCHITECTURE}`) };
const FIRST_FLOOR = planId(folder, 'План 1 этажа');
const SHEET = sheetId(FIRST_FLOOR, 'План на отм. 0.000');
const TYPICAL_FLOOR = planId(folder, 'План типового этажа');
const ARCHIVED = planId({ id: idOf(`folder ${projects.sectionA.id} Старая версия`) }, 'План 1 этажа (2023)');

const caption = (page: Page) => page.locator('.tq-indicator-caption');

test.each([
  { locale: 'en', width: 1440, loaded: 'Loaded' },
  { locale: 'ru', phone: true, loaded: 'Загружено' },
] as const)('from the documents into a plan, through its sheets and layers, and back: $locale', async (way) => {
  const { loaded, ...how } = way;
  const { page, errors } = await openApp({
    ...how,
    as: 'orlova',
    at: addressOf('project-psd', projects.sectionA, ARCHITECTURE),
  });
  const files = await holdBack(page, /html5/);
  const row = page.locator('[data-ui-test=documentRow]').filter({ hasText: 'План 1 этажа' });
  await row.waitFor();
  // Each building has such a folder, with plans of the same names.
  const path = page.locator('.page-project-psd .project-path');
  await expect.poll(() => path.textContent()).toContain('ЖК «Речной»/Корпус 1/Секция А/АР');
  await rest(page);
  await tap(row);
  await expect.poll(() => caption(page).textContent()).toBe(`${loaded} 10%`);
  files.release();
  await awaitSheet(page);
  await expect.poll(() => page.locator('.tq-plan-name').textContent()).toBe('План 1 этажа');
  await expect.poll(() => page.locator('.tq-plan-place').textContent()).toBe('ЖК «Речной» / Корпус 1 / Секция А');
  await added(page, 'task').toHaveLength(4);

  // Verified tasks are hidden at first, and the badge says so.
  const badge = page.locator('.tq-layers .notify-badge');
  await tap(page.locator('.tq-layers'));
  expect(
    await page.locator('.page-layers [role=switch]:visible').evaluateAll((all) => all.map((one) => one.ariaChecked)),
  ).toEqual(['true', 'true', 'false', 'true']);
  await tap(page.locator('.show-all'));
  await tap(page.locator('.page-layers .btn-close'));
  await expect.poll(() => badge.isVisible()).toBe(false);

  await tap(page.locator('.btn-sheets-switch'));
  await tap(page.locator('.single-sheet').filter({ hasText: 'Ведомость дверей' }));
  await awaitSheet(page);
  await expect.poll(() => page.locator('.sheets-count').textContent()).toBe('2 / 2');
  await expect.poll(() => page.locator('.tq-sheet-name').textContent()).toBe('Ведомость дверей');
  await added(page, 'task').toEqual([]);
  await expect.poll(() => badge.isVisible()).toBe(true);
  await page.goBack();
  await expect.poll(() => page.locator('.sheets-count').textContent()).toBe('1 / 2');
  await awaitSheet(page);
  await added(page, 'task').toHaveLength(4);

  await tap(page.locator('.tq-close'));
  await page.locator('.page-project-psd [data-ui-test=documentRow]').first().waitFor();
  expect(page.url()).toContain(`fd=${folder.id}`);
  expect(errors).toEqual([]);
});

test('what one user draws, a colleague sees; a refused mark leaves the sheet again', async () => {
  const at = `#/editor/pl=${TYPICAL_FLOOR}`;
  const { page, space } = await openApp({ as: 'orlova', at, width: 1440 });
  const { page: colleague } = await openApp({ as: 'clarke', at, space, phone: true });
  await Promise.all([awaitSheet(page), awaitSheet(colleague)]);
  for (const each of [page, colleague]) await added(each, 'annotation').toHaveLength(10);

  await choose(page, 'anno', 'anno-box');
  await drag(page, [600, 1600], [800, 1750]);
  await added(colleague, 'annotation').toHaveLength(11);

  await space.setFaults({ match: 'POST /nrs/annotation', nth: 1, status: 500 });
  await drag(page, [1100, 1600], [1300, 1750]);
  await notice(page, /Error creating|Не удалось создать/).waitFor();
  await added(page, 'annotation').toHaveLength(11);

  await page.reload();
  await awaitSheet(page);
  await added(page, 'annotation').toHaveLength(11);
  await space.setFaults({ match: 'DELETE /nrs/annotation', status: 500 });
  await tap(page.locator('.tool-el-select'));
  const removeBox = async () => {
    await drag(page, [850, 1800], [550, 1550]);
    await tap(page.locator('[action=remove]'));
  };
  await removeBox();
  await notice(page, /Error deleting|Не удалось удалить/).waitFor();
  await added(page, 'annotation').toHaveLength(11);
  await space.clearFaults();
  await removeBox();
  for (const each of [page, colleague]) await added(each, 'annotation').toHaveLength(10);

  await tap(colleague.locator('.tq-layers'));
  await tap(colleague.locator('.page-layers [role=switch]:visible').last());
  await choose(page, 'anno', 'anno-box');
  await drag(page, [600, 1600], [800, 1750]);
  await added(colleague, 'annotation').toHaveLength(11);
  const hasShown = () => {
    let isShown = false;
    fenPoint.processDynamicElements(
      (part) => void (isShown ||= part.propLayerGroup() === 'annotation' && part.canDraw()),
    );
    return isShown;
  };
  await expect.poll(() => colleague.evaluate(hasShown)).toBe(false);
  await expect.poll(() => page.evaluate(hasShown)).toBe(true);
  for (const plan of [FIRST_FLOOR, TYPICAL_FLOOR]) {
    await goTo(colleague, `#/editor/pl=${plan}`);
    await awaitSheet(colleague);
  }
  await expect.poll(() => colleague.evaluate(hasShown)).toBe(true);
});

const PLAN = `#/editor/pl=${FIRST_FLOOR}`;

test.each([
  ['no plan', '#/editor', 'Wrong plan ID'],
  ['a sheet of another plan', `#/editor/pl=${TYPICAL_FLOOR}/st=${SHEET}`, 'No sheets'],
  ['a plan that does not exist', '#/editor/pl=000000000000000000000000', 'No data for plan'],
  ['a plan that was archived with its folder', `#/editor/pl=${ARCHIVED}`, 'The plan is in the archive'],
  ['a sheet without its files', PLAN, "The sheet's data is missing", 'GET /storage/*manifest.json'],
  ['a sheet of which no chunk comes', PLAN, 'The sheet could not be loaded', 'GET /storage/*/html5/*'],
  ['a sheet without its image', PLAN, 'An image on the sheet could not be loaded', 'GET /storage/*/images/*'],
] as const)('%s: its own message, no cover left, and the next plan opens', async (_, at, message, fault?) => {
  const space = new Space();
  if (fault) await space.setFaults({ match: fault, status: 404 });
  const { page } = await openApp({ as: 'orlova', at: addressOf('project-psd', projects.sectionA), space });
  // Not during the start: a notice may have gone before it ends.
  await goTo(page, at);
  await notice(page, message).waitFor();
  await page.locator('.tq-plan-load-overflow').waitFor({ state: 'hidden' });
  await space.clearFaults();
  await goTo(page, `#/editor/pl=${fault ? TYPICAL_FLOOR : FIRST_FLOOR}`);
  await awaitSheet(page);
});

test('a layer switched off and on gives the same picture, and a name from the drawing is text', async () => {
  const NAME = '<img src=x onerror=alert(1)>';
  const { page } = await openApp({ as: 'orlova', at: addressOf('project-psd', projects.sectionA), width: 1440 });
  await page.route(/storage\/sheets.*json/, async (route) => {
    const response = await route.fetch();
    await route.fulfill({ response, body: (await response.text()).replaceAll('Стены', NAME) });
  });
  // The engine is downloaded with the first plan, and the connection may be lost just then.
  const isEngine = /planProfile|SheetHost/;
  await page.route(isEngine, (route) => route.abort());
  await goTo(page, PLAN);
  await notice(page, 'Check server connection').waitFor();
  await page.unroute(isEngine);
  await awaitSheet(page);
  await expect
    .poll(() => page.locator('.edit-toolbox').evaluate((box) => getComputedStyle(box).position))
    .toBe('absolute');

  const picture = async () => {
    await tap(page.locator('.page-layers .btn-close'));
    const taken = (await page.locator('.viewer-place').screenshot()).toString('base64');
    await tap(page.locator('.tq-layers'));
    return taken;
  };
  // The notice lies over the drawing, and the pins arrive after it.
  await notice(page, 'Check server connection').waitFor({ state: 'hidden' });
  await tap(page.locator('.tq-layers'));
  await tap(page.locator('.page-layers .arrow-right').last());
  const walls = page.getByRole('switch', { name: NAME, exact: true });
  let before = await picture();
  await expect.poll(async () => before === (before = await picture())).toBe(true);
  await tap(walls);
  await expect.poll(picture).not.toBe(before);
  await tap(walls);
  await expect.poll(picture).toBe(before);
});

test('the task list of a sheet, another language and back: nothing is loaded twice; a new version is', async () => {
  const { page, space } = await openApp({ as: 'orlova', at: `#/editor/pl=${FIRST_FLOOR}`, locale: 'en', width: 1440 });
  await awaitSheet(page);
  const filesOf = async () =>
    (await space.requests('GET /storage/sheets')).filter(({ path }) => !path.endsWith('.png'));
  const { length } = await filesOf();
  await tap(page.locator('.tool-el-scaleTool'));
  await tap(page.locator('[data-ui-test="scaleBtn150"]'));
  const view = () => page.evaluate(() => JSON.stringify([fenPoint.zoom(), fenPoint.offset()]));
  await rest(page);
  const before = await view();

  await tap(page.locator('.tq-sheet-tasks'));
  await page.locator('.page-sheet-tasks').getByText('Трещина в штукатурке').waitFor();
  await page.goBack();
  await page.locator('.page-editor .edit-toolbox').waitFor();
  await expect.poll(() => view()).toBe(before);
  await expect.poll(() => filesOf()).toHaveLength(length);

  // A filter of the list holds for the pins too.
  const badge = page.locator('.tq-sheet-tasks .notify-badge');
  const pins = () =>
    expect.poll(() =>
      page.evaluate(() => {
        let count = 0;
        fenPoint.processDynamicElements(
          (part) => void (count += Number(part.propLayerGroup() === 'sheetTask' && part.canDraw())),
        );
        return count;
      }),
    );
  await pins().toBe(3);
  await expect.poll(() => badge.isVisible()).toBe(false);
  await tap(page.locator('.tq-sheet-tasks'));
  await tap(page.locator('.filter-add'));
  for (const row of ['Empty fields', 'Without a title']) await tap(page.getByRole('button', { name: row }));
  for (const _ of [1, 2]) await tap(page.locator('.apply-me'));
  await tap(page.locator('.page-sheet-tasks .back-action'));
  await pins().toBe(0);
  await expect.poll(() => badge.isVisible()).toBe(true);

  await goTo(page, '#/app-settings');
  await page.locator('.page-app-settings').waitFor();
  await tap(page.getByText('Русский'));
  await page.getByRole('heading', { name: 'Язык интерфейса' }).waitFor();
  await page.goBack();
  await page.locator('.page-editor .edit-toolbox').waitFor();
  await expect.poll(() => page.getByTitle('Перемещение').getAttribute('aria-label')).toBe('Перемещение');
  await expect.poll(() => view()).toBe(before);
  await expect.poll(() => filesOf()).toHaveLength(length);

  const { token } = await connect(space.url, 'admin');
  const body = new FormData();
  body.append('file', new File(['%PDF'], 'floor.pdf'));
  const headers = { 'x-auth-token': token };
  await fetch(`${space.url}/nrs/plan/${FIRST_FLOOR}/version`, { method: 'POST', headers, body });
  await expect.poll(async () => (await filesOf()).length).toBeGreaterThan(length);
  await awaitSheet(page);
  await notice(page, 'Включены фильтры').waitFor();
  await added(page, 'task').toHaveLength(4);
});

test('a plan that is deleted while it loads, or left by its cover, leaves nothing behind', async () => {
  const { page, space } = await openApp({ as: 'orlova', at: addressOf('project-psd', projects.sectionA), phone: true });
  // The way back leads to the plan's folder only when the start has loaded the plans.
  await page.locator('.page-project-psd').getByText(ARCHITECTURE).waitFor();
  await waitUntilQuiet(page);
  const answers = await holdBack(page, /nrs\/(plan|sheet)/);
  await goTo(page, `#/editor/pl=${TYPICAL_FLOOR}`);
  await expect.poll(() => caption(page).textContent()).toBe('Loading Plan Structure...');
  await rest(page);
  await tap(page.locator('.tq-plan-load-overflow .btn-back'));
  await page.locator('.page-project-psd').waitFor();
  expect(page.url()).toContain(`fd=${folder.id}`);
  answers.release();

  const files = await holdBack(page, /html5/);
  await goTo(page, `#/editor/pl=${FIRST_FLOOR}`);
  await expect.poll(() => caption(page).textContent()).toBe('Loaded 10%');
  await rest(page);
  await tap(page.locator('.tq-plan-load-overflow .btn-back'));
  await page.locator('.page-project-psd').waitFor();

  await goTo(page, `#/editor/pl=${FIRST_FLOOR}`);
  await expect.poll(() => caption(page).textContent()).toBe('Loaded 10%');
  await page.goBack();
  await page.locator('.page-project-psd').waitFor();
  await page.locator('.tq-plan-load-overflow').waitFor({ state: 'hidden' });

  await goTo(page, `#/editor/pl=${FIRST_FLOOR}`);
  await expect.poll(() => caption(page).textContent()).toBe('Loaded 10%');
  await (await connect(space.url, 'admin')).send('DELETE', '/nrs/plan', [FIRST_FLOOR]);
  await notice(page, 'Plan has been deleted').waitFor();
  await page.locator('.tq-plan-load-overflow').waitFor({ state: 'hidden' });
  files.release();
  await expect.poll(() => page.locator('.tq-plan-name').textContent()).toBe('No data for plan');
  await goTo(page, `#/editor/pl=${TYPICAL_FLOOR}`);
  await awaitSheet(page);
  await expect.poll(() => page.locator('.tq-plan-name').textContent()).toBe('План типового этажа');
});

test('without the right to read plans a plan says so, and opens once the right is given', async () => {
  const { space } = await openApp({ as: 'clarke' });
  const admin = await connect(space.url, 'admin');
  const [role] = await admin.read('/role?name=Inspectors');
  const policy = role!.policy as string[];
  const allow = (policies: string[]) => admin.send('POST', '/nrs/permission', { roleId: role!.id, policy: policies });
  await allow(policy.filter((right) => right !== 'plan:read'));
  const { page } = await openApp({ as: 'clarke', space, width: 1440 });
  await goTo(page, `#/editor/pl=${FIRST_FLOOR}`);
  await notice(page, 'No data for plan').waitFor();
  await page.locator('.tq-plan-load-overflow').waitFor({ state: 'hidden' });
  await allow(policy);
  await page.reload();
  await awaitSheet(page);
});
