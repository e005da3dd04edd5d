import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { connect, type Connection } from '../../local/server/http/connect.ts';
import type { Item } from '../../local/server/state/Item.ts';
import { projects } from '../../local/server/sample/places.ts';
import { findScheduleTask } from '../../local/server/sample/schedules.ts';
import { addLargePhoto } from '../steps/addLargePhoto.ts';
import { openApp, Space } from '../steps/journey.ts';
import { goTo } from '../steps/loginPage.ts';
import { holdBack } from '../steps/network.ts';
import { rest, tap } from '../steps/olderPages.ts';
import { notice } from '../steps/projectPages.ts';

const SCHEDULES = '#/msp-tasks';
const { sectionA } = projects;

const counter = (page: Page, name: string) => page.locator('.msp-task-counters').getByRole('button', { name });
const section = (page: Page, name: string) => page.locator('.msp-project').filter({ hasText: name });
const row = (page: Page, project: Item, position: string) =>
  page.locator(`.msp-row[data-id="${findScheduleTask(project, position).id}"]`);
const mark = (task: Locator) => expect.poll(() => task.locator('.msp-sync i:visible').getAttribute('title'));
const isMarked = (task: Locator) => expect.poll(() => task.locator('.msp-sync i:visible').count());
const positions = (place: Locator) => expect.poll(() => place.locator('.msp-row .msp-position').allTextContents());

/** What has reached the server, in order: each command with the values or the text that it brings. */
async function sentCommands(space: Space): Promise<unknown[]> {
  const posts = await space.requests('POST /rs/commands');
  return posts.map(({ body }) => {
    const { command, content } = (body as { data: { command: string; content: Record<string, unknown> } }).data;
    const { id: _id, ...values } = content;
    return command === 'update' ? values : [command, content.text];
  });
}

/** Changes a task as another program of the user would. */
const change = (server: Connection, { id }: Item, changes: object) =>
  server.send('POST', '/rs/commands', {
    id: crypto.randomUUID(),
    type: 'mspTask',
    data: { command: 'update', content: { id, ...changes } },
  });

async function enter(input: Locator, text: string): Promise<void> {
  await input.fill(text);
  await input.press('Enter');
}

/** Picks the last day of the month that the calendar shows. */
async function pickLastDay(page: Page): Promise<void> {
  await page.locator('.kv-container:not(.kv-slide) .page-select-date').waitFor();
  await rest(page);
  await tap(page.locator('button.kdp-day-item:visible').last());
  await tap(page.locator('.page-select-date .btn-done'));
  await page.locator('.kv-container:not(.kv-slide) .page-msp-tasks').waitFor();
  await rest(page);
}

test('schedules are searched, filtered and sorted', async () => {
  const { page, space } = await openApp({ as: 'admin', at: '#/dashboard-projects', width: 1440 });
  await tap(page.locator('.menu-action:visible'));
  await tap(page.getByRole('dialog').getByText('MS Project'));
  await row(page, sectionA, '1.10').waitFor();
  await rest(page);
  await expect.poll(() => page.locator('.msp-project').count()).toBe(5);
  await tap(page.getByText('Show more projects'));
  await expect.poll(() => page.locator('.msp-project').count()).toBe(6);

  // One counter always stays on.
  await tap(counter(page, 'Overdue'));
  await tap(counter(page, 'Open'));
  await expect.poll(() => counter(page, 'Open').getAttribute('aria-pressed')).toBe('true');
  await tap(counter(page, 'Overdue'));
  await tap(counter(page, 'Complete'));

  await page.locator('.msp-top .search-field').fill('перекрытие');
  const schedule = section(page, 'Секция А');
  await expect.poll(() => page.locator('.msp-project').count()).toBe(2);
  await tap(schedule.getByText('Show more tasks'));
  const inOrder = Array.from({ length: 12 }, (_, index) => `1.${index + 1}`);
  await positions(schedule).toEqual(inOrder);
  await tap(schedule.getByText('Start'));
  await tap(schedule.getByText('Start'));
  await positions(schedule).toEqual(inOrder.toReversed());
  const server = await connect(space.url, 'admin');
  await change(server, findScheduleTask(sectionA, '1.4'), { start: Date.now() + 1000 * 86_400_000 });
  await positions(schedule).toEqual(['1.4', ...inOrder.toReversed().filter((position) => position !== '1.4')]);

  await tap(page.locator('.filter-add'));
  const popup = page.locator('.page-filters');
  await tap(popup.getByRole('button', { name: 'Project' }));
  await tap(popup.getByText('Секция Б'));
  await tap(popup.locator('.apply-me'));
  await tap(popup.locator('.apply-me'));
  await expect
    .poll(() => page.locator('.msp-project .project-path').allTextContents())
    .toEqual(['ЖК «Речной» / Корпус 1 / Секция Б']);
  await page.locator('.msp-top .search-field').fill('no such task');
  await page.locator('.msp-empty:visible').waitFor();
});

test('while the rights are being loaded, the page does not say that there are no tasks', async () => {
  const { page } = await openApp({ as: 'admin', at: SCHEDULES });
  await row(page, sectionA, '1.10').waitFor();
  const rights = await holdBack(page, /\/nrs\/permission/);
  await page.reload();
  await counter(page, 'Open').waitFor();
  expect(await page.locator('.msp-empty').isVisible()).toBe(false);
  rights.release();
  await row(page, sectionA, '1.10').waitFor();
});

test('a task is edited, synchronised and discussed, and a colleague follows without losing what he types', async () => {
  const space = new Space();
  const server = await connect(space.url, 'admin');
  const plaster = findScheduleTask(sectionA, '2.1');
  await change(server, plaster, { percentComplete: 40 });
  await space.clearFaults();
  const { page } = await openApp({ as: 'orlova', space, at: SCHEDULES, width: 1440 });
  const { page: other } = await openApp({ as: 'admin', space, at: SCHEDULES, width: 1440 });
  for (const each of [page, other]) {
    await row(each, sectionA, '1.10').waitFor();
    await rest(each);
    await each.locator('.msp-top .search-field').fill('2.');
    await row(each, sectionA, '2.1').waitFor();
  }
  const [task, seen] = [row(page, sectionA, '2.1'), row(other, sectionA, '2.1')];
  const input = task.locator('input');
  const typed = row(other, sectionA, '2.2').locator('input');
  await typed.fill('77');

  for (const refused of ['101', '']) {
    await enter(input, refused);
    await expect.poll(() => input.inputValue()).toBe('40');
  }
  await input.click();
  await page.keyboard.type('90');
  await input.press('Escape');
  await expect.poll(() => input.inputValue()).toBe('40');
  const commands = await holdBack(page, /\/rs\/commands/);
  // Whoever clicks before the number replaces it, too, also when he comes back to it.
  for (let visit = 0; visit < 2; visit++) {
    await input.blur();
    await input.click({ position: { x: 4, y: 10 } });
  }
  await page.keyboard.type('60');
  await input.press('Enter');
  await mark(task).toBe('The change has not been sent yet');
  commands.release();
  await mark(task).toBe('On the server, not yet in MS Project');
  await expect.poll(() => seen.locator('input').inputValue()).toBe('60');
  await enter(input, '50');
  await enter(input, '35');
  await notice(page, 'completion cannot go down').waitFor();
  await expect.poll(() => input.inputValue()).toBe('40');
  await expect.poll(() => sentCommands(space)).toEqual([60, 50, 40].map((percentComplete) => ({ percentComplete })));

  await mark(seen).toBe('On the server, not yet in MS Project');
  await tap(section(page, 'Секция А').getByText('Synchronise'));
  await isMarked(task).toBe(0);
  await isMarked(seen).toBe(0);
  await expect
    .poll(async () => [await typed.inputValue(), await typed.evaluate((field) => field === document.activeElement)])
    .toEqual(['77', true]);
  // Nor does it get lost when a schedule further up goes.
  const first = other.locator('.msp-project .project-path').first();
  const goes = (await first.textContent())!;
  await server.send('DELETE', '/nrs/project', [projects.quay.id]);
  await expect.poll(() => first.textContent()).not.toBe(goes);
  await expect.poll(() => typed.inputValue()).toBe('77');

  await tap(task.locator('[data-action=finish]'));
  await pickLastDay(page);
  await enter(input, '5');
  await expect
    .poll(async () => (await sentCommands(space)).slice(3))
    .toEqual([{ finish: expect.any(Number) }, { percentComplete: 5 }]);

  await tap(task.locator('[data-action=comments]'));
  const comments = page.locator('.kv-container:not(.kv-slide) .page-msp-task-comments');
  await comments.getByRole('heading', { name: '2.1' }).waitFor();
  const comment = comments.getByRole('textbox', { name: 'Write a comment' });
  await comment.fill('Сетка на складе <b>');
  await tap(comments.locator('.back-action'));
  await tap(task.locator('[data-action=comments]'));
  await expect.poll(() => comment.inputValue()).toBe('Сетка на складе <b>');
  await comment.press('Enter');
  await comments.getByText('Сетка на складе <b>').waitFor();
  await tap(comments.getByRole('button', { name: 'Delete' }).first());
  await tap(comments.locator('.btn-delete'));
  await comments.getByText('There are no comments').waitFor();
  await expect
    .poll(async () => (await sentCommands(space)).slice(5))
    .toEqual([
      ['createComment', 'Сетка на складе <b>'],
      ['deleteComment', undefined],
    ]);

  await tap(comments.locator('.back-action'));
  await tap(task.locator('[data-action=tasks]'));
  const issues = page.locator('.kv-container:not(.kv-slide) .page-msp-task-tasks');
  await issues.getByRole('heading', { name: '2.1' }).waitFor();
  await issues.getByText('There are no open issues').waitFor();
  await tap(issues.locator('.big-blue-btn'));
  const name = page.getByRole('dialog').getByRole('textbox', { name: 'Name', exact: true });
  await name.fill('Wet wall');
  await name.press('Escape');
  await name.waitFor({ state: 'detached' });
  const card = issues.locator('.task-card', { hasText: 'Wet wall' });
  await card.waitFor();
  await rest(page);
  await expect.poll(() => space.requests('POST /nrs/task')).toHaveLength(1);
  const [created] = await space.requests('POST /nrs/task');
  await addLargePhoto(page, space.url, server.token, (created!.body as Item).id);
  await card.click();
  await page.getByRole('tab', { name: 'Files' }).click();
  await page.getByRole('dialog').getByText('large.jpg').click();
  await page.locator('.page-attachment-preview .canvas-container img').waitFor();
  await rest(page);
  await tap(page.locator('.btn-close-attachment'));
  await page.getByRole('tab', { name: 'Files' }).press('Escape');
  await name.waitFor({ state: 'detached' });
  await rest(page);
  await page.evaluate(
    (hash) => (location.hash = hash),
    `/msp-task-tasks/msp-task-id=${findScheduleTask(sectionA, '2.2').id}`,
  );
  await issues.getByRole('heading', { name: '2.2' }).waitFor();
  await issues.getByText('There are no open issues').waitFor();
  await tap(issues.locator('.back-action'));
  await expect.poll(() => task.locator('.msp-counters').textContent()).toBe('1 / 0 / 0');

  // A restored schedule comes only with a load of all data, for which the page of one of its tasks asks, too.
  await server.send('DELETE', '/nrs/project', [sectionA.id]);
  await task.waitFor({ state: 'detached' });
  await goTo(page, `#/msp-task-comments/msp-task-id=${findScheduleTask(sectionA, '1.10').id}`);
  await server.send('POST', '/nrs/archive/restore', { ids: [sectionA.id], type: 'project' });
  await comments.getByRole('heading', { name: '1.10' }).waitFor();
  await comments.getByText('Заявку на насос я подала').waitFor();

  // A schedule that is loaded anew has other tasks. What the user writes about a former one stays in the field.
  await goTo(other, `#/msp-task-comments/msp-task-id=${'0'.repeat(24)}`);
  const late = other
    .locator('.kv-container:not(.kv-slide) .page-msp-task-comments')
    .getByRole('textbox', { name: 'Write a comment' });
  await enter(late, 'Опора смещена');
  await notice(other, 'not in the schedule').waitFor();
  await expect.poll(() => late.inputValue()).toBe('Опора смещена');
});
