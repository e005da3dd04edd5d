import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { connect, type Connection } from '../../local/server/http/connect.ts';
import { idOf } from '../../local/server/sample/idOf.ts';
import { findHardToHit } from '../steps/findHardToHit.ts';
import { findSerious } from '../steps/findSerious.ts';
import { awaitSync, setFlightMode } from '../steps/flightMode.ts';
import { openApp, Space } from '../steps/journey.ts';
import { goTo } from '../steps/loginPage.ts';
import { holdBack } from '../steps/network.ts';
import { rest } from '../steps/olderPages.ts';
import { openTaskTab } from '../steps/openTaskTab.ts';
import { passTimeUntil } from '../steps/passTimeUntil.ts';

const TASK = idOf('task 0');
const AT = `#/edit-task/task-id=${TASK}`;
const PNG = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
  'base64',
);

/** Opens the context menu of a row and chooses from it. */
async function choose(page: Page, row: string, action: string): Promise<void> {
  await page.getByText(row, { exact: true }).click({ button: 'right' });
  await rest(page);
  await page.getByRole('menuitem', { name: action }).click();
}

/** Answers a question about a removal. */
const confirm = (page: Page, question: string, answer: string) =>
  page.getByRole('dialog', { name: question }).getByRole('button', { name: answer }).click();

async function attach(user: Connection, url: string, name: string): Promise<string> {
  const query = new URLSearchParams({ originalName: name, parentId: TASK, parentType: 'task' });
  const form = new FormData();
  form.set('file', new File(['%PDF'], name));
  const headers = { 'x-auth-token': user.token };
  const answer = await fetch(`${url}/nrs/attachment?${query}`, { method: 'PUT', headers, body: form });
  return ((await answer.json()) as { id: string }).id;
}

test('two people talk about a task, share its files and read its history', async () => {
  const space = new Space();
  const [{ page }, { page: phone }] = await Promise.all([
    openApp({ as: 'orlova', at: AT, space, clock: true, width: 1440 }),
    openApp({ as: 'petrov', at: AT, space, locale: 'ru', width: 390, touch: true }),
  ]);

  // Comments.
  await openTaskTab(page, 'Comments');
  await openTaskTab(phone, 'Комментарии');
  const scrollOf = (window: Page) =>
    window
      .getByRole('dialog')
      .locator('ul')
      .first()
      .evaluate((list) => {
        const area = list.closest('[tabindex]')!;
        return { top: area.scrollHeight - area.clientHeight + area.scrollTop, toEnd: -area.scrollTop };
      });
  await expect.poll(async () => (await scrollOf(phone)).toEnd).toBeLessThan(2);
  const firstDay = phone.getByRole('dialog').locator('ul').first();
  const dayBelowTop = await firstDay.evaluate((list) => {
    const [area, day] = [list.closest('[tabindex]')!, list.previousElementSibling!];
    const top = area.clientHeight - area.scrollHeight;
    area.scrollTop = top + 100;
    const stuckAt = day.getBoundingClientRect().top - area.getBoundingClientRect().top;
    area.scrollTop = top;
    return stuckAt;
  });
  expect(dayBelowTop, 'the day sticks while its comments scroll past').toBe(8);

  const field = page.getByLabel('Write a comment');
  await field.fill('   ');
  await field.press('Enter');
  await field.pressSequentially('Mesh is <b>dry</b>');
  await field.press('Shift+Enter');
  await openTaskTab(page, 'Files');
  await openTaskTab(page, 'Comments');
  await field.press('Control+End');
  await field.pressSequentially('Paint on Monday');
  await field.press('Enter');
  await expect.poll(() => field.inputValue()).toBe('');
  await passTimeUntil(page, () => phone.getByText('Paint on Monday').isVisible());
  const lines = (window: Page) => window.getByRole('dialog').locator('li p').allTextContents();
  for (const window of [page, phone]) {
    await expect.poll(async () => (await lines(window)).slice(-2)).toEqual(['Mesh is <b>dry</b>', 'Paint on Monday']);
  }
  expect((await scrollOf(phone)).top, "somebody else's comment moves nothing").toBe(0);
  await expect.poll(async () => (await scrollOf(page)).toEnd).toBeLessThan(2);

  for (const window of [page, phone]) expect(await findSerious(window, '[role=dialog]')).toEqual([]);

  await choose(page, 'Paint on Monday', 'Delete');
  await confirm(page, 'Do you really want to delete comment?', 'Delete');
  await passTimeUntil(page, async () => !(await phone.getByText('Paint on Monday').count()));
  await expect.poll(() => page.getByText('Paint on Monday').count()).toBe(0);

  // Files.
  await openTaskTab(page, 'Files');
  await openTaskTab(phone, 'Файлы');
  await page.locator('input[type=file]').setInputFiles([
    { name: 'Mesh & paint 100%, the wall behind the lift.png', mimeType: 'image/png', buffer: PNG },
    { name: 'Note.txt', mimeType: 'text/plain', buffer: Buffer.from('dry') },
  ]);
  await passTimeUntil(page, async () => (await phone.getByText(/Mesh & paint 100%|Note\.txt/).count()) === 2);
  await expect.poll(() => page.getByRole('dialog').getByText('Loading...').count()).toBe(0);
  await expect
    .poll(() =>
      phone
        .getByAltText('Mesh & paint 100%, the wall behind the lift.png')
        .evaluate((image: HTMLImageElement) => image.naturalWidth),
    )
    .toBe(1);

  expect(await findSerious(phone, '[role=dialog]')).toEqual([]);
  expect(await findHardToHit(phone, '[role=dialog]')).toEqual([]);

  const picture = page.getByAltText('Холл-1.png');
  const former = await picture.elementHandle();
  await picture.click();
  await page.locator('.btn-close-attachment').click();
  await picture.click();
  await page.locator('.btn-close-attachment').waitFor();
  await page.goBack();
  await picture.waitFor();
  expect(await former!.evaluate((row) => row.isConnected), 'the list stays where it was scrolled').toBe(true);
  await picture.click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Archive' }).waitFor();
  await page.goForward();
  await page.locator('.btn-close-attachment').waitFor();
  await expect
    .poll(() => page.getByRole('menuitem').count(), { message: 'a menu of the list does not cover the photo' })
    .toBe(0);
  await page.goBack();
  await picture.waitFor();

  const [opened] = await Promise.all([page.context().waitForEvent('page'), choose(page, 'Note.txt', 'Download')]);
  await expect.poll(() => opened.url()).toContain('/storage/attachments/');
  await opened.close();
  await choose(page, 'Note.txt', 'Archive');
  await confirm(page, 'Archive attachment?', 'Archive');
  for (const window of [page, phone]) await expect.poll(() => window.getByText('Note.txt').count()).toBe(0);

  // Documents, so many that they come in two pages.
  const petrov = await connect(space.url, 'petrov');
  const admin = await connect(space.url, 'admin');
  const ids = await Promise.all(
    Array.from({ length: 22 }, (_, index) => attach(petrov, space.url, `Act ${index + 1}.pdf`)),
  );
  const patch = [{ op: 'add', path: '/attachmentType', value: 'REPORT_ACT' }];
  await expect.poll(() => admin.send('PATCH', '/nrs/attachment', { ids, patch })).toMatchObject({ status: 200 });
  await openTaskTab(page, 'Documents');
  const documents = page.getByRole('dialog').getByText(/\.pdf$/);
  await expect.poll(() => documents.count()).toBe(20);
  await documents.last().scrollIntoViewIfNeeded();
  await expect.poll(() => documents.count()).toBe(25);
  await expect.poll(async () => new Set(await documents.allTextContents()).size).toBe(25);
  expect(await findSerious(page, '[role=dialog]')).toEqual([]);
  await choose(page, 'Act 7.pdf', 'Archive');
  await confirm(page, 'Archive document?', 'Archive');
  await expect.poll(() => documents.count()).toBe(24);

  // History: an entry for each change that a user knows, as it happens.
  await openTaskTab(page, 'History');
  const entries = page.getByRole('dialog').locator('li');
  const newest = async (count: number) => (await entries.locator('.what').allTextContents()).slice(0, count);
  await expect.poll(() => newest(2)).toEqual(['Remove file', 'Add file']);
  const change = (path: string, value: unknown) =>
    admin.send('PATCH', '/nrs/task', { ids: [TASK], patch: [{ op: 'add', path, value }] });
  await change('/location', 'Hall & lift');
  await change('/location', null);
  await admin.send('POST', '/nrs/comment', { parentId: TASK, parentType: 'task', text: 'Closed' });
  const told = ['Create comment', 'Cleared location', 'Update location', 'Remove file'];
  await expect.poll(() => newest(4)).toEqual(told);
  await entries.nth(2).locator('summary').click();
  await expect.poll(() => entries.nth(2).getByLabel('Location').inputValue()).toBe('Hall & lift');
  await expect.poll(() => entries.first().innerText()).toMatch(/\d\d \w{3} \d{4} in \d+:\d\d • Анна Соколова/);
  expect(await findSerious(page, '[role=dialog]')).toEqual([]);
});

test('the documents are shown though their tab was chosen while the task was being read', async () => {
  const { page } = await openApp({ as: 'orlova' });
  const task = await holdBack(page, /\/nrs\/task\?/);
  await goTo(page, AT);
  await openTaskTab(page, 'Documents');
  await expect.poll(() => task.count).toBeGreaterThan(0);
  task.release();
  await page
    .getByRole('dialog')
    .getByText(/\.pdf$/)
    .first()
    .waitFor();
});

test('on a phone without a connection, a comment tells that it waits, and the history comes back with the network', async () => {
  const { page } = await openApp({ as: 'petrov', locale: 'ru', phone: true, clock: true });
  const comment = page.getByRole('dialog').getByRole('listitem').filter({ hasText: 'Сетка высохла' });
  await awaitSync(page);
  await goTo(page, AT);
  await openTaskTab(page, 'Комментарии');

  await setFlightMode(page, true);
  await page.getByLabel('Написать комментарий').fill('Сетка высохла');
  await page.getByRole('button', { name: 'Отправить' }).click();
  await comment.getByText('Ждёт отправки').waitFor();
  await page.reload();
  await openTaskTab(page, 'История');
  await page.getByText('История недоступна без связи').waitFor();
  await openTaskTab(page, 'Комментарии');
  await comment.getByText('Ждёт отправки').waitFor();

  await setFlightMode(page, false);
  const isSent = async () => (await comment.getByText(/^\d+:\d\d$/).count()) > 0;
  await passTimeUntil(page, isSent);
  await expect.poll(() => comment.count()).toBe(1);
  await openTaskTab(page, 'История');
  await expect.poll(() => page.getByRole('dialog').locator('.what').first().textContent()).toBe('Создание комментария');
});
