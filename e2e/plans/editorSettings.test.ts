import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import type { PublicApi } from '../../src/drawing-core/engine/PublicApi.ts';
import { idOf } from '../../local/server/sample/idOf.ts';
import { projects } from '../../local/server/sample/places.ts';
import { openApp } from '../steps/journey.ts';
import { rest, tap } from '../steps/olderPages.ts';
import { added, awaitSheet, choose, drag, planId, sheetId } from '../steps/planEditor.ts';
import { findUnderNotices, notice } from '../steps/projectPages.ts';

const folder = { id: idOf(`folder ${projects.sectionA.id} АР — архитектурные решения`) };
const FIRST_FLOOR = planId(folder, 'План 1 этажа');
const ALBUM = planId({ id: idOf(`folder ${projects.sectionB.id} ОВ — отопление и вентиляция`) }, 'Альбом ОВ, секция Б');
const SITE_PLAN = planId(projects.riverside, 'Генплан');

const option = (page: Page, label: string) => page.locator('.page-plan-options').getByLabel(label, { exact: true });

/** What the sheet would write beside a line of that length, in metres. */
const measure = (page: Page, length: number) =>
  page.evaluate((units) => {
    const { fenPoint } = window as unknown as { fenPoint: Pick<PublicApi, 'measureScale'> };
    const measuring = fenPoint.measureScale();
    return measuring.parseNumber(units * measuring.val);
  }, length);

test.each([{ width: 1440 }, { phone: true }])(
  'a line of known length sets the scale for everybody: %o',
  async (how) => {
    const at = `#/editor/pl=${FIRST_FLOOR}`;
    const { page, space } = await openApp({ ...how, as: 'orlova', at });
    const { page: colleague } = await openApp({ as: 'clarke', at, space });
    await Promise.all([awaitSheet(page), awaitSheet(colleague)]);

    await choose(page, 'measure', 'anno-mea-unit');
    await drag(page, [1000, 1700], [1400, 1700]);
    await page.locator('.page-unit-scale').waitFor();
    await tap(page.locator('.page-unit-scale .btn-cancel'));
    await added(page, 'measure-unit').toEqual([]);

    await drag(page, [1000, 1700], [1400, 1700]);
    await page.locator('.scale-value').fill('-12,5');
    await page.locator('.scale-type').selectOption('m');
    await tap(page.locator('.page-unit-scale .btn-done'));
    for (const each of [page, colleague]) await expect.poll(() => measure(each, 400)).toBe('12.50');

    await tap(page.locator('.tq-options'));
    await option(page, 'Scale').fill('1:100');
    await tap(page.locator('.page-plan-options .btn-done'));
    await notice(page, 'Enter a number').waitFor();
    await rest(page);
    expect(await findUnderNotices(page)).toEqual([]);
    await option(page, 'Scale').fill('-3');
    await option(page, 'Plan name').fill('Plan <img onerror=alert(1)>');
    await option(page, 'Sheet name').fill('A & B');
    // A step back from the list of units leads to the form, which keeps its texts.
    await tap(page.locator('[data-action=planUnits]'));
    await page.goBack();
    await tap(page.locator('.page-plan-options .btn-done'));
    await notice(page, 'Enter a number').waitFor({ state: 'detached' });
    for (const each of [page, colleague]) {
      await expect.poll(() => measure(each, 400)).toBe('1 200');
      await expect.poll(() => each.locator('.tq-plan-name').textContent()).toBe('Plan <img onerror=alert(1)>');
      await expect.poll(() => each.locator('.tq-sheet-name').textContent()).toBe('A & B');
    }

    // A phone keeps the change and sends it later.
    if ('phone' in how) return;
    await space.setFaults({ match: 'PATCH /nrs/plan', status: 500 });
    await tap(page.locator('.tq-options'));
    await option(page, 'Plan name').fill('Refused');
    await tap(page.locator('.page-plan-options .btn-done'));
    await notice(page, /./).waitFor();
    await expect.poll(() => page.locator('.tq-plan-name').textContent()).toContain('Plan <img');
  },
);

test('twelve sheets stand in the order of their pages; of many quick switches the last one counts', async () => {
  const { page, space } = await openApp({ as: 'orlova', at: `#/editor/pl=${ALBUM}`, width: 1440 });
  await awaitSheet(page);
  await tap(page.locator('.btn-sheets-switch'));
  const titles = await page.locator('.single-sheet .title').allTextContents();
  const floors = Array.from({ length: 9 }, (_, floor) => `План ${floor + 1} этажа`);
  expect(titles).toEqual(['Общие данные', ...floors, 'План кровли', 'Схема стояков']);
  const asked = (await space.requests('GET /storage')).map(({ path }) => path);
  expect(new Set(asked.filter((path) => path.endsWith('thumbnail.png'))).size).toBeLessThan(12);

  // The answers come in the opposite order.
  await space.setFaults({ match: 'GET /nrs/sheet', from: 1, to: 6, hold: true });
  const ids = ['План 3 этажа', 'План 1 этажа', 'Общие данные', 'План 9 этажа', 'План 5 этажа', 'План кровли'].map(
    (name) => sheetId(ALBUM, name),
  );
  for (const id of ids)
    await page.evaluate((st) => void (location.hash = location.hash.replace(/(\/st=.*)?$/, `/st=${st}`)), id);
  await space.clearFaults();
  await awaitSheet(page);
  await expect.poll(() => page.locator('.tq-sheet-name').textContent()).toBe('План кровли');
  await expect.poll(() => page.locator('.single-sheet.active .title').textContent()).toBe('План кровли');
});

test('subplans of a general plan are found, added and removed; a circle is refused', async () => {
  const { page } = await openApp({ as: 'admin', at: `#/editor/pl=${SITE_PLAN}`, phone: true, locale: 'en' });
  await awaitSheet(page);
  const rows = page.locator('.page-subplans .sub-item .title');
  await tap(page.locator('.tq-subplans'));
  await expect.poll(() => rows.allTextContents()).toEqual(['План на отм. 0.000 (1)']);

  await tap(page.locator('.tq-addsubplan'));
  /** A row may come long after the tap that asked for it, and the app ignores taps on what has just appeared. */
  const tapRow = async (row: string, name: string) => {
    const wanted = page.locator(row).filter({ hasText: name });
    await wanted.waitFor();
    await rest(page);
    await tap(wanted);
  };
  await tapRow('.item-folder', 'ОВ');
  await tapRow('.item-plan', 'Альбом');
  await tapRow('.single-sheet-row', 'План 2 этажа');
  await notice(page, 'The subplan is added').waitFor();
  await tapRow('.single-sheet-row', 'План 2 этажа');
  await notice(page, 'already added on a level below').waitFor();

  for (const _ of [1, 2, 3]) await page.goBack();
  await awaitSheet(page);
  await rest(page);
  if (!(await page.locator('.page-subplans').isVisible())) await tap(page.locator('.tq-subplans'));
  await expect.poll(() => rows.allTextContents()).toHaveLength(2);
  await page.locator('.page-subplans input').fill('2 этажа');
  await expect.poll(() => rows.allTextContents()).toEqual(['План 2 этажа (3)']);
  await tap(page.locator('.page-subplans .remove'));
  await page.locator('.page-subplans input').fill('');
  await expect.poll(() => rows.allTextContents()).toHaveLength(1);
});
