import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { idOf } from '../../local/server/sample/idOf.ts';
import { projects, sheets } from '../../local/server/sample/places.ts';
import { connect } from '../../local/server/http/connect.ts';
import { entityPath } from '../../local/server/state/entityPath.ts';
import { openApp } from '../steps/journey.ts';
import { tap } from '../steps/olderPages.ts';
import { added, awaitSheet, drag, planId, sheetId, type Spot } from '../steps/planEditor.ts';
import { notice } from '../steps/projectPages.ts';
import { goTo } from '../steps/loginPage.ts';

/** It lies in the project, on no plan. */
const TASK = idOf('task 8');
const ARCHITECTURE = 'АР — архитектурные решения';
const FIRST_FLOOR = planId({ id: idOf(`folder ${projects.sectionA.id} ${ARCHITECTURE}`) }, 'План 1 этажа');
const DOORS = sheetId(FIRST_FLOOR, 'Ведомость дверей');
const SPOT: Spot = [1500, 1500];

/** Places the task, and answers the question whether it belongs there. */
async function place(page: Page, answer: 'OK' | 'Cancel'): Promise<void> {
  await drag(page, SPOT);
  await tap(page.getByRole('button', { name: answer, exact: true }));
}

test.each([{ width: 1440 }, { phone: true }])(
  'a task is placed on a sheet from its dialog, and shown there: %o',
  async (how) => {
    const at = `#/edit-task/task-id=${TASK}`;
    const { page, space } = await openApp({ ...how, as: 'orlova', at });
    const plan = page.getByRole('group', { name: 'Plan', exact: true });
    await tap(plan.getByRole('button', { name: 'Select a plan' }));
    await tap(page.getByRole('dialog').last().getByText(ARCHITECTURE));
    await tap(page.getByRole('dialog').last().getByText('План 1 этажа'));
    await awaitSheet(page);
    await notice(page, 'Select location to issue').waitFor();
    expect(
      await page
        .locator('.edit-toolbox .tool-el:visible')
        .evaluateAll((all) => all.map((one) => (one as HTMLElement).dataset.toolname)),
    ).toContain('bind-task');

    await tap(page.locator('.btn-sheets-switch'));
    await tap(page.locator('.single-sheet').filter({ hasText: 'Ведомость дверей' }));
    await awaitSheet(page);
    await tap(page.locator('.btn-sheets-switch'));
    await place(page, 'Cancel');
    await added(page, 'BindingTaskType').toEqual([]);
    await expect.poll(() => space.requests('PATCH /nrs/task')).toEqual([]);
    await place(page, 'OK');
    await plan.getByText('План 1 этажа').waitFor();
    expect(page.url()).toContain(at);

    // A phone keeps the change first, and sends it a moment later.
    await expect.poll(() => space.requests('PATCH /nrs/task')).toHaveLength(1);
    const [request] = await space.requests('PATCH /nrs/task');
    const { patch } = request!.body as { patch: { path: string; value: unknown }[] };
    expect(patch.find(({ path }) => path === '/ancestry')?.value).toContain(DOORS);
    const [stored] = patch.find(({ path }) => path === '/points')!.value as { x: number; y: number }[];
    expect(Math.hypot(stored!.x - SPOT[0], stored!.y - SPOT[1])).toBeLessThan(10);

    await tap(plan.getByText('План 1 этажа'));
    await awaitSheet(page);
    await added(page, 'task').toHaveLength(1);
    const zoom = () => page.locator('.tool-el-scaleTool .indicator').textContent();
    await expect.poll(() => zoom()).toBe('100%');
    await tap(page.locator('.tq-close'));
    await plan.getByText('План 1 этажа').waitFor();

    // Leaving by the browser's own button ends the visit, too: the next plan closes to its folder.
    await tap(plan.getByText('План 1 этажа'));
    await awaitSheet(page);
    await expect.poll(() => zoom()).toBe('100%');
    await page.goBack();
    await plan.getByText('План 1 этажа').waitFor();
    await goTo(page, `#/editor/pl=${FIRST_FLOOR}`);
    await awaitSheet(page);
    await tap(page.locator('.tq-close'));
    await page.locator('.page-project-psd').waitFor();
    await expect.poll(() => page.getByRole('dialog').count()).toBe(0);
  },
);

test('a task is taken off the open sheet, and placed there again from the dialog over it', async () => {
  const at = `#/editor/pl=${FIRST_FLOOR}/st=${DOORS}`;
  const { page, space } = await openApp({ as: 'orlova', at, width: 1440 });
  await awaitSheet(page);
  const colleague = await connect(space.url, 'clarke');
  await colleague.send('POST', '/nrs/task', {
    ancestry: entityPath(sheets.firstFloorDoors),
    points: [{ x: 820, y: 770 }],
  });
  await added(page, 'task').toHaveLength(1);
  await drag(page, [820, 768]);
  await tap(page.locator('.do-open-task:visible'));
  const plan = page.getByRole('group', { name: 'Plan', exact: true });
  await tap(plan.getByRole('button', { name: /Delete|Remove|off the plan/i }));
  await tap(page.getByRole('button', { name: 'OK' }));
  await added(page, 'task').toEqual([]);

  await tap(plan.getByRole('button', { name: 'Select a plan' }));
  await tap(page.getByRole('dialog').last().getByText(ARCHITECTURE));
  await tap(page.getByRole('dialog').last().getByText('План 1 этажа'));
  await notice(page, 'Select location to issue').waitFor();
  const files = (await space.requests('GET /storage/sheets')).length;
  await place(page, 'OK');
  await plan.getByText('План 1 этажа').waitFor();
  await added(page, 'task').toHaveLength(1);
  await expect.poll(() => space.requests('GET /storage/sheets')).toHaveLength(files);
});
