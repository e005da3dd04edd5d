import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { connect } from '../../local/server/http/connect.ts';
import { value } from '../../local/server/sample/dictionaries.ts';
import { idOf } from '../../local/server/sample/idOf.ts';
import { findHardToHit } from '../steps/findHardToHit.ts';
import { findSerious } from '../steps/findSerious.ts';
import { awaitSync, setFlightMode } from '../steps/flightMode.ts';
import { Colleague, pressSave, saveButton } from '../steps/formPages.ts';
import { openApp, type Space } from '../steps/journey.ts';
import { goTo } from '../steps/loginPage.ts';
import { rest, tap } from '../steps/olderPages.ts';

const FLOORS = 'Корпус 1: отделка и инженерные сети по этажам';
const FACADE = 'Tower A: façade by elevation';

const boardId = (title: string) => idOf(`checkboard ${title}`);
const addressOf = (title: string) => `#/checkboard/checkboard-id=${boardId(title)}`;
const cellId = (title: string, row: number, column: number) => idOf(`cell ${title} ${row} ${column}`);

const cards = (page: Page) => page.locator('[data-ui-test=checkboardCard]');
const cell = (page: Page, name: string | RegExp) =>
  page.locator('[data-ui-test=checkboard]').getByRole('button', { name });
const title = (page: Page) => page.locator('.kv-container:not(.kv-slide) .page-checkboard .n-fixed');
const dialog = (page: Page) => page.getByRole('dialog').filter({ has: page.locator('#checkboard-cell-id') });

async function setStatus(page: Page, name: string): Promise<void> {
  await dialog(page).locator('[data-ui-test=statusField]').click();
  await rest(page);
  await page.getByRole('menuitem', { name, exact: true }).click();
}

async function openCell(page: Page, button: Locator): Promise<void> {
  await button.click();
  await dialog(page).getByLabel('Замечания').waitFor();
}

async function closeCell(page: Page): Promise<void> {
  await dialog(page).locator('[data-ui-test=closeButton], [data-ui-test=comeBackButton]').click();
  await dialog(page).waitFor({ state: 'detached' });
}

async function addBoards(space: Space, count: number): Promise<void> {
  const admin = await connect(space.url, 'admin');
  for (let index = 1; index <= count; index++) {
    await admin.send('POST', '/platform/checkboards', { title: `Block ${index}`, formId: idOf('form acceptance') });
  }
}

test('boards come by twenties, and their menu keys act on no other page', async () => {
  const { page, space } = await openApp({ as: 'clarke', width: 1440 });
  await addBoards(space, 43);
  await goTo(page, '#/checkboard-list');
  // Twenty boards leave room on the page, so the next ones come at once.
  for (const count of [40, 45]) {
    await expect.poll(() => cards(page).count()).toBe(count);
    await rest(page);
    await cards(page).last().scrollIntoViewIfNeeded();
  }
  await addBoards(space, 1);
  await expect.poll(() => cards(page).count()).toBe(46);
  expect(await findSerious(page, '.page-checkboard-list')).toEqual([]);

  const menu = page.getByRole('dialog').getByText('Task list');
  await page.keyboard.press('Control+KeyK');
  await menu.waitFor();
  await page.keyboard.press('Escape');
  await menu.waitFor({ state: 'detached' });
  await cards(page).filter({ hasText: FACADE }).click();
  await cell(page, 'North, Rails').waitFor();
  await rest(page);
  await page.keyboard.press('Control+KeyK');
  await rest(page);
  await expect.poll(() => menu.count()).toBe(0);
  await page.locator('[data-ui-test=commandMenuButton]:visible').click();
  await menu.click();
  await page.locator('.page-dashboard-projects .project-row').first().waitFor();
});

test('a board scrolls both ways under its headings, and each cell opens the place that it stands in', async () => {
  const { page, space } = await openApp({ as: 'petrov', locale: 'ru', width: 1000, at: addressOf(FLOORS) });
  await cell(page, /^Подвал, Перегородки/).waitFor();
  const hint = page.locator('[data-ui-test=scrollHint]');
  await hint.getByRole('button').click();
  await hint.waitFor({ state: 'detached' });

  // Around the holes, and at the corners.
  for (const place of [
    'Подвал, Вентиляция',
    'Подвал, Стяжка',
    'Паркинг, Электромонтаж',
    'Технический этаж, Перегородки',
    'Технический этаж, Чистовая отделка',
  ]) {
    const button = cell(page, new RegExp(`^${place}`));
    const [floor, work] = place.split(', ') as [string, string];
    const headings = [page.getByRole('rowheader', { name: floor }), page.getByRole('columnheader', { name: work })];
    // Cells far from the view are not drawn.
    for (const target of [...headings, button]) await target.scrollIntoViewIfNeeded();
    const [box, row, column] = await Promise.all([button, ...headings].map((target) => target.boundingBox()));
    expect([row!.x, column!.y]).toEqual([0, 75]);
    expect(Math.abs(row!.y - box!.y)).toBeLessThan(row!.height);
    expect(Math.abs(column!.x - box!.x)).toBeLessThan(column!.width / 2);
    await openCell(page, button);
    await expect.poll(() => dialog(page).getByLabel('Этаж').inputValue()).toBe(floor);
    await expect.poll(() => dialog(page).getByLabel('Вид работ').inputValue()).toBe(work);
    await closeCell(page);
  }
  expect(await findSerious(page, '.page-checkboard')).toEqual([]);

  await title(page).getByText(FLOORS).waitFor();
  const admin = await connect(space.url, 'admin');
  const patch = [{ op: 'replace', path: '/title', value: 'Корпус 1: сдача этажей' }];
  await admin.send('PATCH', '/platform/checkboards', { ids: [boardId(FLOORS)], patch });
  await title(page).getByText('Корпус 1: сдача этажей').waitFor();

  await page.reload();
  await cell(page, /^Подвал, Вентиляция/).waitFor();
  await expect.poll(() => hint.count()).toBe(0);
});

test('two people accept work on one board: each sees what the other saves, and keeps what he types', async () => {
  const at = addressOf(FACADE);
  const { page, space } = await openApp({ as: 'clarke', at, width: 1440 });
  const { page: other } = await openApp({ as: 'orlova', at, space, width: 1000 });
  const server = new Colleague(space, 'admin');
  const id = cellId(FACADE, 1, 4);
  await cell(other, 'East, Panels: Предъявлено').waitFor();

  await openCell(page, cell(page, 'East, Panels'));
  const remark = dialog(page).getByLabel('Замечания');
  await remark.fill('Two panels are scratched');
  await dialog(page).getByLabel('Предъявлено к приёмке').fill('');
  await server.change('/form-instances', id, { op: 'add', path: '/data/volume', value: 80 });
  await expect.poll(() => dialog(page).getByLabel('Выполнено').inputValue()).toBe('80');
  await dialog(page).getByRole('tab', { name: 'Participants' }).click();
  await dialog(page).getByText('Contractor').waitFor();
  expect(await findSerious(page, '[role=dialog]')).toEqual([]);
  await dialog(page).getByRole('tab', { name: 'Main' }).click();
  await expect.poll(() => remark.inputValue()).toBe('Two panels are scratched');

  await page.keyboard.press('Escape');
  await page.locator('[data-ui-test=cancelButton]').click();
  await setStatus(page, 'Не принято');
  await remark.fill('');
  await pressSave(page);
  await page.getByRole('alert').getByText('Напишите, почему работа не принята.').waitFor();
  await remark.fill('Two panels are scratched');
  await pressSave(page);
  await cell(other, 'East, Panels: Не принято').waitFor();
  const { data } = await server.read(id);
  expect(data).toMatchObject({ remark: 'Two panels are scratched', volume: 80 });
  expect(data).not.toHaveProperty('offeredDate');

  // The saved cell asks nothing; a half-filled one does, and forgets what was typed.
  await saveButton(page).waitFor({ state: 'detached' });
  await remark.fill('Never mind');
  await page.keyboard.press('Escape');
  await page.locator('[data-ui-test=resetButton]').click();
  await dialog(page).waitFor({ state: 'detached' });
  await openCell(page, cell(page, 'East, Panels: Не принято'));
  await expect.poll(() => remark.inputValue()).toBe('Two panels are scratched');
});

test('on a phone a cell is accepted without a network, outlives a restart, and reaches the server once', async () => {
  const { page, space } = await openApp({ as: 'petrov', phone: true, clock: true, locale: 'ru' });
  const work = page.locator('.page-checkboard').getByRole('button', { name: /Двери/ });
  await awaitSync(page);
  await setFlightMode(page, true);
  await page.reload();
  const offline = page.getByRole('status').filter({ hasText: 'Нет подключения' });
  await offline.waitFor();

  await goTo(page, '#/checkboard-list');
  await tap(cards(page).filter({ hasText: FLOORS }));
  await work.waitFor();
  await rest(page);
  await page.locator('[data-ui-test=checkboardRow]').click();
  const picker = page.getByRole('dialog', { name: 'Этаж' });
  const search = picker.getByRole('searchbox');
  await search.fill('крыша');
  await picker.getByText('Ничего не найдено').waitFor();
  await search.fill('2 ЭТ');
  await expect.poll(() => picker.getByRole('listitem').allTextContents()).toEqual(['2 этаж', '12 этаж']);
  await picker.getByText('2 этаж', { exact: true }).click();
  await picker.waitFor({ state: 'hidden' });
  await rest(page);
  expect(await findHardToHit(page, '.page-checkboard')).toEqual([]);
  expect(await findSerious(page, '.page-checkboard')).toEqual([]);

  await openCell(page, work.filter({ hasText: 'Предъявлено' }));
  expect(await findHardToHit(page, '[role=dialog]')).toEqual([]);
  await setStatus(page, 'Принято');
  await pressSave(page);
  await saveButton(page).waitFor({ state: 'detached' });
  await closeCell(page);
  await work.filter({ hasText: 'Принято' }).waitFor();

  await page.reload();
  await offline.waitFor();
  await goTo(page, addressOf(FLOORS));
  await work.waitFor();
  await page.locator('[data-ui-test=checkboardRow]').click();
  await picker.getByText('2 этаж', { exact: true }).click();
  await work.filter({ hasText: 'Принято' }).waitFor();

  await space.clearFaults();
  await setFlightMode(page, false);
  const sent = () => space.requests('PATCH /platform/form-instances');
  await expect
    .poll(async () => (await page.clock.fastForward(3000), (await sent()).length), { timeout: 60_000 })
    .toBe(1);
  const { data } = await new Colleague(space, 'admin').read(cellId(FLOORS, 3, 9));
  expect(data.status).toBe(value('status', 'Принято').id);
});

test('a board that fails to load says so and loads at the next try; an unknown or deleted one and odd statuses break nothing', async () => {
  const { page, space } = await openApp({ as: 'clarke', width: 1440 });
  await page.locator('.project-row').first().waitFor();
  await rest(page);
  await space.setFaults({ match: 'GET /platform/form-instances/search', nth: 1, refuse: 500 });
  await goTo(page, addressOf(FACADE));
  await page.getByRole('button', { name: 'Try again' }).click();
  await cell(page, 'North, Rails').waitFor();
  const server = new Colleague(space, 'admin');
  await server.change('/form-instances', cellId(FACADE, 0, 0), { path: '/data/status', value: 'gone' });
  await cell(page, /^North, Brackets$/).waitFor();

  await goTo(page, '#/checkboard/checkboard-id=nowhere');
  const nothing = page.getByText('There is nothing on this checkboard');
  await nothing.waitFor();
  await expect.poll(() => cell(page, /./).count()).toBe(0);
  await goTo(page, addressOf(FLOORS));
  await cell(page, /^Подвал, Вентиляция/).waitFor();
  const admin = await connect(space.url, 'admin');
  await admin.send('DELETE', '/platform/checkboards', [boardId(FLOORS)]);
  await nothing.waitFor();

  // In the list of filled forms the same form stands outside a board.
  await goTo(page, `#/formInstance-instances/form-id=${idOf('form acceptance')}`);
  await page.locator('[data-ui-test=formInstance]').first().click();
  const status = page.getByRole('dialog').locator('[data-ui-test=statusField]');
  await status.click();
  await rest(page);
  await page.getByRole('menuitem', { name: 'Не принято' }).click();
  await status.getByText('Не принято').waitFor();
});
