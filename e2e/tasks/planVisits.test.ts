import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { projects } from '../../local/server/sample/places.ts';
import type { PublicApi } from '../../src/drawing-core/engine/PublicApi.ts';
import { makeRandom } from '../../src/drawing-core/samplePlan.testing.ts';
import type { TaskFigureData } from '../../src/viewer/tasks/TaskFigureData.ts';
import { openApp } from '../steps/journey.ts';
import { press, tap } from '../steps/olderPages.ts';
import { awaitSheet, drag, type Spot } from '../steps/planEditor.ts';
import { addressOf } from '../steps/projectPages.ts';

declare const fenPoint: PublicApi;

/** Two tasks on one sheet. */
const TASKS = ['Нет гильз под стояки К1', 'Отклонение стены от вертикали, ось Г'] as const;
const STEPS = 14;

/** The spot on the head of a task's pin, in the view of the whole sheet. */
const findPin = (page: Page, title: string) =>
  page.evaluate((wanted) => {
    fenPoint.hideTooltips();
    void fenPoint.fitToScreen();
    let spot: Spot = [0, 0];
    fenPoint.processDynamicElements((part) => {
      const { task, points } = part.data() as TaskFigureData;
      if (task?.title === wanted) spot = [points[0]!.x, points[0]!.y - 20];
    });
    return spot;
  }, title);

test('on any way between the list, tasks and their plan, closing the plan goes back by one step', async () => {
  const { page } = await openApp({ as: 'orlova', width: 1440, at: addressOf('project-remarks', projects.sectionA) });
  const dialog = page.getByRole('dialog');
  const plan = dialog.getByRole('group', { name: 'Plan', exact: true }).getByText(/План типового/);
  const random = makeRandom(11);
  const chooseTask = () => TASKS[Math.floor(random() * TASKS.length)]!;
  /** Where the user was each time that he went to the plan. */
  const before: { address: string; task: string }[] = [];
  let task: string | undefined;
  const done: string[] = [];

  const checkTask = async (where: string) => {
    const texts = () => dialog.locator('textarea').evaluateAll((all) => all.map((field) => field.textContent));
    await expect.poll(texts, { message: `${done.join(', ')}: ${where}` }).toContain(task);
  };
  const closePlan = async () => {
    done.push('close the plan');
    await tap(page.locator('.page-editor .tq-close'));
    const { address, task: former } = before.pop()!;
    task = former;
    await checkTask('the task from which the plan was opened');
    expect(page.url(), done.join(', ')).toBe(address);
  };

  for (let step = 0; step < STEPS; step++) {
    if (task && (random() < 0.8 || !before.length)) {
      done.push('show the plan');
      before.push({ address: page.url(), task });
      await tap(plan);
      await dialog.waitFor({ state: 'detached' });
      await awaitSheet(page);
      task = undefined;
    } else if (task) {
      done.push('close the task');
      await press(page, 'Escape');
      await dialog.waitFor({ state: 'detached' });
      task = undefined;
    } else if (!before.length) {
      task = chooseTask();
      done.push(`open ${task} in the list`);
      await tap(page.getByText(task).first());
      await checkTask('its dialog');
    } else if (random() < 0.6) {
      task = chooseTask();
      done.push(`open ${task} by its pin`);
      const spot = await findPin(page, task);
      await awaitSheet(page);
      await drag(page, spot);
      await tap(page.locator('.sheet-tip:visible', { hasText: task }).locator('.do-open-task'));
      await checkTask('its dialog');
    } else await closePlan();
  }
  if (task && before.length) await press(page, 'Escape');
  while (before.length) {
    await closePlan();
    if (before.length) await press(page, 'Escape');
  }
  expect(page.url()).toContain('project-remarks');
});
