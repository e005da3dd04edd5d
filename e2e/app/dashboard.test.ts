import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { connect } from '../../local/server/http/connect.ts';
import { projects } from '../../local/server/sample/places.ts';
import { openApp, Space } from '../steps/journey.ts';
import { holdBack, waitUntilQuiet } from '../steps/network.ts';
import { tap, tapDimmed } from '../steps/olderPages.ts';
import { answer, notice, sendNameAgain } from '../steps/projectPages.ts';

const [RIVERSIDE, QUAY, SCHOOL] = ['ЖК «Речной»', 'North Quay Business Centre', 'Школа на 825 мест'];

const row = (page: Page, name: string) => page.locator('.project-row').filter({ hasText: name });
const titles = (page: Page) => expect.poll(() => page.locator('.project-row:visible .project-title').allTextContents());

async function choose(page: Page, project: string, action: string): Promise<void> {
  await tap(row(page, project).locator('.context-menu-btn button'));
  await tap(page.locator(`.context-menu [data-action=${action}]`));
}

async function add(page: Page, name: string): Promise<void> {
  await tap(page.locator('.add-new-project'));
  await page.getByRole('dialog').getByRole('textbox').fill(name);
  await tap(page.locator('.apply-me'));
}

test('the dashboard counts the tasks of each project and follows them; no row moves when the numbers come', async () => {
  const { page, space } = await openApp({ at: '#/app-settings', as: 'admin' });
  const admin = await connect(space.url, 'admin');
  const counts = await holdBack(page, /\/nrs\/extra\/project/);
  await page.locator('.page-app-settings').waitFor();
  await page.evaluate(() => (location.hash = '#/dashboard-projects'));
  await page.locator('.kv-container:not(.kv-slide) .is-uncounted').first().waitFor();
  const layout = () =>
    Promise.all(['.def-title', '.n-opened'].map((part) => row(page, QUAY).locator(part).boundingBox()));
  const before = await layout();
  counts.release();
  await page.locator('.is-uncounted').first().waitFor({ state: 'detached' });
  await expect.poll(() => layout()).toEqual(before);

  const opened = async () => Number(await row(page, QUAY).locator('.n-opened').textContent());
  const tasks = await admin.read(`/task?state=opened&parentPath=${projects.quay.ancestry}/${projects.quay.id}:PROJECT`);
  await expect.poll(() => opened()).toBe(tasks.length);
  await admin.send('DELETE', '/nrs/task', [tasks[0]!.id]);
  await expect.poll(opened).toBe(tasks.length - 1);
});

test.each([
  { locale: 'en', width: 1440, wrongName: 'Wrong name', failure: 'Error receiving data' },
  { locale: 'ru', width: 390, touch: true, wrongName: 'Недопустимое название', failure: 'Ошибка при получении' },
] as const)('a project is created, moved and archived; a refusal changes nothing: $locale', async (screen) => {
  const { page, space } = await openApp({ as: 'admin', ...screen });
  await titles(page).toEqual([RIVERSIDE, QUAY]);
  await add(page, '  ');
  await notice(page, screen.wrongName).waitFor();
  await space.setFaults({ match: 'POST /nrs/project', nth: 1, refuse: 127 });
  await add(page, 'A & B <i>');
  await sendNameAgain(page, 'A & B <i>');
  await titles(page).toEqual([RIVERSIDE, QUAY, 'A & B <i>']);

  await choose(page, 'A & B', 'move');
  await tap(page.getByRole('dialog').getByRole('button', { name: QUAY, exact: true }));
  await page.getByRole('dialog').getByRole('button').last().click();
  await titles(page).toEqual([RIVERSIDE, QUAY]);

  await space.setFaults({ match: 'DELETE /nrs/project', nth: 1, status: 400, body: 'Bad Request' });
  await Promise.all([answer(page), choose(page, QUAY, 'archive')]);
  await notice(page, screen.failure).waitFor();
  await expect.poll(() => row(page, QUAY).getAttribute('class')).not.toMatch(/def-item-restore|def-processing/);
  await tap(page.locator('.edit-list'));
  await Promise.all([answer(page), tap(row(page, QUAY).locator('.btn-delete'))]);
  await titles(page).toEqual([RIVERSIDE]);
});

test('the archive tells who has put a project there and when, and gives it back', async () => {
  const { page } = await openApp({ as: 'admin', stored: { 'store-mode': 'restoreMode' } });
  const school = row(page, 'Школа');
  await school.getByText(/Deleted date: \d\d\.\d\d\.\d{4}/).waitFor();
  await school.getByText('Deleted by: Марина Орлова').waitFor();
  await expect.poll(() => page.locator('.add-new-project').isVisible()).toBe(false);
  await choose(page, 'Школа', 'restore');
  await page.getByRole('dialog').getByRole('button', { name: 'OK' }).click();
  await expect.poll(() => school.getAttribute('class')).not.toContain('def-entity-deleted');
});

test('a project of the archive is erased; a refusal leaves it there', async () => {
  const { page, space } = await openApp({ as: 'admin', stored: { 'store-mode': 'restoreMode' } });
  const erase = async () => (await Promise.all([answer(page, 'ERASE'), choose(page, SCHOOL, 'remove')]))[0];
  await space.setFaults({ match: 'POST /nrs/archive/erase', nth: 1, refuse: 129 });
  await expect.poll(() => erase()).toContain(SCHOOL);
  await notice(page, "You don't have access").waitFor();
  await titles(page).toEqual([RIVERSIDE, QUAY, SCHOOL]);
  await erase();
  await titles(page).toEqual([RIVERSIDE, QUAY]);
});

test('projects that cannot be read do not pass for none, and come at the next try', async () => {
  const space = new Space();
  await space.setFaults({ match: 'GET /nrs/project', status: 500, body: 'Server Error' });
  const { page } = await openApp({ as: 'admin', space });
  await page.getByText('Loading error').waitFor();
  await expect.poll(() => page.getByText('You have no projects yet').isVisible()).toBe(false);
  // The first answer to the connection check also reads the list again.
  await waitUntilQuiet(page);
  await space.clearFaults();
  await page.getByRole('button', { name: 'Try again' }).click();
  await titles(page).toEqual([RIVERSIDE, QUAY]);
});

test('without the rights the server refuses a new project, and nothing can be deleted', async () => {
  const { page, space } = await openApp({ as: 'clarke' });
  await titles(page).toEqual([RIVERSIDE, QUAY]);
  await tapDimmed(page.locator('.edit-list'));
  await notice(page, "You don't have permission to remove items").waitFor();
  await add(page, 'Mine');
  await notice(page, /access|forbidden/i).waitFor();
  await expect.poll(async () => (await space.requests('POST /nrs/project')).map(({ status }) => status)).toEqual([403]);
  await titles(page).toEqual([RIVERSIDE, QUAY]);
});

test('whoever may read only parts of projects sees whose they are: each project may have a "Building 1"', async () => {
  const { page } = await openApp({ as: 'petrov' });
  await row(page, 'Корпус 1').getByText(RIVERSIDE).waitFor();
  await tap(row(page, 'Корпус 1'));
  await expect
    .poll(() => page.locator('.page-project-works .path-name').allTextContents())
    .toEqual(['Projects', RIVERSIDE, 'Корпус 1']);
});
