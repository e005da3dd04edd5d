import { Buffer } from 'node:buffer';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { idOf } from '../local/server/sample/idOf.ts';
import { projects } from '../local/server/sample/places.ts';
import { awaitSync, setFlightMode } from './steps/flightMode.ts';
import { pressSave, saveButton } from './steps/formPages.ts';
import { openApp, Space } from './steps/journey.ts';
import { goTo } from './steps/loginPage.ts';
import { waitUntilQuiet } from './steps/network.ts';
import { rest, tap } from './steps/olderPages.ts';
import { openTaskTab } from './steps/openTaskTab.ts';
import { passTimeUntil } from './steps/passTimeUntil.ts';
import { awaitSheet, choose, drag } from './steps/planEditor.ts';
import { addressOf } from './steps/projectPages.ts';
import { watchFor } from './steps/watchFor.ts';

const PLAN = 'Шахта лифта';
const TASK = 'Нет ограждения';
const SCAFFOLD = 'Леса в шахте лифта';
const WORK = 'Ограждение шахты лифта';
const OLDER_TASK = `#/edit-task/task-id=${idOf('task 0')}`;
const OLDER_PHOTO = 'Холл-1.png';
const FOLDER = addressOf('project-psd', projects.sectionA, 'АР — архитектурные решения');
const TASKS = addressOf('project-remarks', projects.sectionA);
const CHARTS = addressOf('project-analytics', projects.sectionA);
const CHECKLISTS = `#/checklist-instances/form-id=${idOf('form scaffold-check')}`;
const BOARD = `#/checkboard/checkboard-id=${idOf('checkboard Корпус 1: отделка и инженерные сети по этажам')}`;

const part = (page: Page, name: string) => page.locator(`[data-ui-test=${name}]`);
const document = (page: Page, name: string) => part(page, 'documentRow').filter({ hasText: name });
const request = (page: Page) => part(page, 'inspectionRequest').filter({ hasText: WORK });
const olderPhoto = (page: Page) => page.getByRole('dialog').getByAltText(OLDER_PHOTO);
const readVerified = (page: Page) =>
  page.frameLocator('.page-project-analytics iframe').locator('text:text-is("Закрыто") + rect + text').textContent();

async function uploadPlan(manager: Page): Promise<void> {
  await goTo(manager, FOLDER);
  await document(manager, 'План 1 этажа').waitFor();
  const file = { name: `${PLAN}.pdf`, mimeType: 'application/pdf', buffer: Buffer.from('a drawing') };
  await manager.locator('.add-new-plan input').setInputFiles(file);
  await document(manager, PLAN).getByText('PDF').waitFor();
}

/** The phone keeps what its user has looked at, and the plans that he chooses. */
async function prepareForSite(foreman: Page): Promise<void> {
  await goTo(foreman, OLDER_TASK);
  await openTaskTab(foreman, 'Файлы');
  await expect.poll(() => olderPhoto(foreman).getAttribute('src')).toMatch(/^blob:/);
  await goTo(foreman, addressOf('project-all-psd', projects.sectionA));
  const plan = foreman.locator('.all-psd-container .def-item').filter({ hasText: PLAN });
  await plan.waitFor();
  await rest(foreman);
  await tap(plan);
  await tap(foreman.locator('.download'));
  await expect.poll(() => plan.locator('.plan-download-progress').textContent()).toBe('[1/1]');
  await waitUntilQuiet(foreman);
}

async function pinTask(foreman: Page): Promise<void> {
  await goTo(foreman, FOLDER);
  await document(foreman, PLAN).waitFor();
  await rest(foreman);
  await tap(document(foreman, PLAN));
  await awaitSheet(foreman);
  await choose(foreman, 'tasks', 'simple-task');
  await drag(foreman, [1400, 950]);
  await tap(foreman.locator('.manual-create'));
  const title = foreman.getByRole('textbox', { name: 'Название', exact: true });
  await title.fill(TASK);
  await title.blur();
  await openTaskTab(foreman, 'Файлы');
  await foreman.getByText('Нет файлов').waitFor();
  await tap(foreman.getByText('Загрузить файл'));
  await tap(foreman.getByRole('menuitem', { name: 'Сделать фото', exact: true }));
  await foreman.getByRole('dialog').getByText('IMG_0001.jpg').waitFor();
}

async function markOlderPhoto(foreman: Page): Promise<void> {
  const preview = foreman.locator('.page-attachment-preview');
  await goTo(foreman, OLDER_TASK);
  await openTaskTab(foreman, 'Файлы');
  await olderPhoto(foreman).tap();
  await preview.locator('.canvas-container img').waitFor();
  await rest(foreman);
  await tap(foreman.locator('.btn-edit-attachment'));
  await tap(preview.locator('#text'));
  await tap(preview.locator('.markup-place'));
  await foreman.getByRole('textbox', { name: 'Введите текст' }).fill('Шире, чем вчера');
  await foreman.getByRole('button', { name: 'Добавить', exact: true }).tap();
  await preview.locator('#save:not(.disabled)').waitFor();
  // He takes a call, and the phone ends the app behind it.
  await foreman.evaluate(() => globalThis.localPhone!.raise('pause'));
  await rest(foreman);
  await foreman.reload();
  await tap(preview.locator('#save:not(.disabled)'));
  await openTaskTab(foreman, 'Файлы');
  await olderPhoto(foreman).waitFor();
}

async function fillChecklist(foreman: Page): Promise<void> {
  await goTo(foreman, CHECKLISTS);
  await part(foreman, 'checklist').first().waitFor();
  await rest(foreman);
  await part(foreman, 'addChecklist').click();
  await foreman.getByLabel('Леса').fill(SCAFFOLD);
  await part(foreman, 'createChecklist').click();
  await part(foreman, 'checklist').filter({ hasText: SCAFFOLD }).click();
  const answer = foreman.getByRole('group', { name: 'Анкеры' }).getByRole('button', { name: 'Да', exact: true });
  await answer.click();
  await expect.poll(() => answer.getAttribute('aria-pressed')).toBe('true');
}

async function askForInspection(foreman: Page): Promise<void> {
  await goTo(foreman, '#/schedule');
  await part(foreman, 'inspectionRequest').first().waitFor();
  await rest(foreman);
  await foreman.getByText('Создать', { exact: true }).click();
  await foreman.getByLabel('Что проверить').fill(WORK);
  await foreman.getByRole('group', { name: 'Проверяющие' }).getByRole('button').first().click();
  await foreman.getByRole('dialog').last().getByText('James Clarke').click();
  await foreman.getByRole('dialog').last().getByRole('button', { name: 'Готово' }).click();
  await part(foreman, 'applyCreateButton').click();
  await request(foreman).waitFor();
}

async function offerDoors(foreman: Page): Promise<void> {
  await goTo(foreman, BOARD);
  const doors = foreman.locator('.page-checkboard').getByRole('button', { name: /Двери/ });
  await doors.waitFor();
  await rest(foreman);
  await part(foreman, 'checkboardRow').click();
  await foreman.getByRole('dialog', { name: 'Этаж' }).getByText('3 этаж', { exact: true }).click();
  await doors.filter({ hasText: 'Не начато' }).click();
  await part(foreman, 'statusField').click();
  await rest(foreman);
  await foreman.getByRole('menuitem', { name: 'Предъявлено', exact: true }).click();
  await pressSave(foreman);
  await saveButton(foreman).waitFor({ state: 'detached' });
}

async function planInspection(inspector: Page): Promise<void> {
  await request(inspector).click();
  for (const [name, time] of [
    ['Начало проверки', '01.12.2031 12:00'],
    ['Конец проверки', '01.12.2031 13:00'],
  ] as const) {
    await inspector.getByLabel(name).fill(time);
    await inspector.getByLabel(name).blur();
  }
  await part(inspector, 'statusButton').click();
  await rest(inspector);
  await inspector.getByRole('menuitem', { name: 'Назначена' }).click();
  await pressSave(inspector);
  await saveButton(inspector).waitFor({ state: 'detached' });
}

async function verifyTask(inspector: Page): Promise<void> {
  await goTo(inspector, TASKS);
  await inspector.locator('.task-card').filter({ hasText: TASK }).click();
  // The list below has a button of this name, too.
  await inspector.getByRole('dialog').getByRole('button', { name: 'Verified', exact: true }).click();
  await inspector.getByRole('button', { name: 'Create document', exact: true }).click();
  const creator = inspector.getByRole('dialog').last();
  await creator.getByRole('button', { name: 'Act', exact: true }).click();
  await creator.getByRole('button', { name: 'Акт осмотра', exact: true }).click();
  await creator.getByRole('button', { name: 'Apply' }).click();
  await openTaskTab(inspector, 'Documents');
  await inspector
    .getByRole('dialog')
    .getByText(/^Акт осмотра .*docx$/)
    .waitFor();
}

test('a day on site: a plan, a task pinned to it without a network, an inspection and an act', async () => {
  const space = new Space();
  const { page: manager } = await openApp({ as: 'orlova', space, at: CHARTS, width: 1440 });
  const { page: foreman } = await openApp({ as: 'petrov', space, phone: true, clock: true, locale: 'ru' });
  await awaitSync(foreman);
  const verified = Number(await readVerified(manager));
  await uploadPlan(manager);

  await prepareForSite(foreman);
  await setFlightMode(foreman, true);
  const complaints = await watchFor(foreman, /Проверьте соединение/);
  await pinTask(foreman);
  await fillChecklist(foreman);
  await askForInspection(foreman);
  expect(await complaints(), 'the red bar says enough').toEqual([]);
  await markOlderPhoto(foreman);
  await offerDoors(foreman);
  await foreman.reload();
  await foreman.getByRole('status').filter({ hasText: 'Нет подключения' }).waitFor();
  await setFlightMode(foreman, false);
  const isSent = async (start: string, count: number) => (await space.requests(start)).length >= count;
  await passTimeUntil(foreman, () => isSent('POST /platform/inspection-schedule-requests', 1));
  await passTimeUntil(foreman, () => isSent('PUT /nrs/attachment', 2));

  const { page: inspector } = await openApp({
    ...{ as: 'clarke', space, at: '#/schedule', width: 1440 },
    plain: { isOpenOnboardingSchedule: 'false' },
  });
  await planInspection(inspector);
  await verifyTask(inspector);

  await goTo(foreman, '#/schedule');
  await request(foreman).getByText('12:00 - 13:00').waitFor();
  await goTo(manager, TASKS);
  await manager.getByRole('button', { name: /^Verified/ }).click();
  await manager.locator('.task-card').filter({ hasText: TASK }).click();
  await openTaskTab(manager, 'History');
  const history = manager.getByRole('dialog').locator('.what');
  await expect
    .poll(async () => (await history.allTextContents()).toSorted())
    .toEqual(['Add file', 'Add file', 'Create issue', 'Update name', 'Update several fields']);
  await goTo(manager, CHECKLISTS);
  await part(manager, 'checklist').filter({ hasText: SCAFFOLD }).waitFor();
  await goTo(manager, BOARD);
  await part(manager, 'checkboard').getByRole('button', { name: '3 этаж, Двери: Предъявлено' }).waitFor();
  await goTo(manager, '#/report-list');
  await manager.locator('.report-row').first().filter({ hasText: 'James Clarke' }).getByText('Акт осмотра').waitFor();
  await goTo(manager, OLDER_TASK);
  await openTaskTab(manager, 'History');
  await expect.poll(() => history.allTextContents()).toContain('Update contents of the file');
  await goTo(manager, CHARTS);
  await expect.poll(async () => Number(await readVerified(manager))).toBe(verified + 1);
});
