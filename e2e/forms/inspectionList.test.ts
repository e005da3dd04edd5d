import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { connect } from '../../local/server/http/connect.ts';
import { idOf } from '../../local/server/sample/idOf.ts';
import { findHardToHit } from '../steps/findHardToHit.ts';
import { findSerious } from '../steps/findSerious.ts';
import { openApp, type OpenOptions, Space } from '../steps/journey.ts';
import { goTo } from '../steps/loginPage.ts';
import { holdBack, waitUntilQuiet } from '../steps/network.ts';
import { rest } from '../steps/olderPages.ts';
import { notice } from '../steps/projectPages.ts';

const SEARCH = 'GET /platform/inspection-schedule-requests/search';
const GENERATE = 'POST /platform/report-templates/generateReport';
const ALL = 30;

const list = (options: OpenOptions) =>
  openApp({ at: '#/schedule', ...options, plain: { isOpenOnboardingSchedule: 'false' } });

const part = (page: Page, uiTestId: string): Locator => page.locator(`[data-ui-test=${uiTestId}]`);
const cards = (page: Page) => part(page, 'inspectionRequest');
const card = (page: Page, title: string) => cards(page).filter({ has: page.getByText(title, { exact: true }) });
const chips = (page: Page) => expect.poll(() => part(page, 'filterChip').allTextContents());
const count = (page: Page) => expect.poll(() => cards(page).count());
const value = (page: Page, name: string) => page.getByRole('dialog').getByRole('checkbox', { name });
/** A press on the row itself closes the dialog. */
const tick = (page: Page, name: string) => value(page, name).locator('..').locator('input').click();

const NEWEST = 'Emergency lighting, car park';
const OLDEST = 'Швы наружных панелей';
const NEW = 'Цоколь, северный фасад';
const REJECTED_YESTERDAY = 'Кирпич лицевой, партия 3';

async function scrollTo(page: Page, title: string): Promise<void> {
  await expect
    .poll(async () => {
      await cards(page).last().scrollIntoViewIfNeeded();
      return card(page, title).count();
    })
    .toBe(1);
}

/** Asks for an inspection without the app. */
async function createRequest(space: Space, title: string): Promise<void> {
  const { send, userId } = await connect(space.url, 'petrov');
  const id = idOf(`new request ${title}`);
  const formInstanceId = idOf(`new instance ${title}`);
  const [formId, createdDate] = [idOf('form inspection-request'), Date.now()];
  const form = { id: formInstanceId, formId, owner: userId, createdDate, title, data: { work: title } };
  await send('POST', '/platform/form-instances', form);
  const request = { id, formInstanceId, owner: userId, createdDate, title, reviewers: [] };
  await send('POST', '/platform/inspection-schedule-requests', {
    ...request,
    typeId: idOf('inspection request type'),
    status: idOf('inspection_statuses  Новая'),
  });
}

interface Request extends Record<string, unknown> {
  id: string;
  startTime: number;
  status: string;
}

async function findRequest(space: Space, title: string): Promise<Request | undefined> {
  const { send } = await connect(space.url, 'admin');
  const search = `title.contains=${encodeURIComponent(title)}`;
  const { body } = await send('GET', `/platform/inspection-schedule-requests/search?${search}`);
  return (body as Request[])[0];
}

/** "2026-03-05", by the clock of this machine, which is the page's too. */
function dayOf(time: number): string {
  const date = new Date(time);
  const twoDigits = (number: number) => String(number).padStart(2, '0');
  return [date.getFullYear(), twoDigits(date.getMonth() + 1), twoDigits(date.getDate())].join('-');
}

async function closeDialogs(page: Page): Promise<void> {
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await rest(page);
}

test.each([
  {
    locale: 'ru',
    width: 390,
    touch: true,
    statuses: '2 статуса',
    assigned: '2 ответственных',
    ...{ generate: 'Сформировать документ', make: 'Сформировать', formed: 'Идет формирование' },
  },
  {
    locale: 'en',
    width: 1440,
    statuses: '2 statuses',
    assigned: '2 assigned',
    ...{ generate: 'Generate document', make: 'Generate', formed: 'is being formed' },
  },
] as const)('requests are found by filters that are set faster than the server answers: $locale', async (texts) => {
  const { statuses, assigned, generate, make, formed, ...screen } = texts;
  const { page, space } = await list({ as: 'orlova', ...screen });
  await card(page, NEWEST).waitFor();
  await scrollTo(page, OLDEST);
  await count(page).toBe(ALL);
  await createRequest(space, NEW);
  await card(page, NEW).waitFor();
  await scrollTo(page, OLDEST);
  await count(page).toBe(ALL + 1);
  expect(await findSerious(page, '.page-schedule')).toEqual([]);
  if ('touch' in texts) expect(await findHardToHit(page, '.page-schedule')).toEqual([]);

  await rest(page);
  const held = await holdBack(page, /inspection-schedule-requests\/search/);
  await part(page, 'filterButton').click();
  // Slow fingers double-click as slowly as this.
  await part(page, 'filterByStatus').dblclick({ delay: 450 });
  for (const name of ['Принята', 'Отклонена']) await tick(page, name);
  await part(page, 'comeBackButton').click();
  await part(page, 'filterByReviewer').click();
  expect(await findSerious(page, '[role=dialog]')).toEqual([]);
  await page.getByRole('searchbox').fill('орлова');
  await tick(page, 'Марина Орлова');
  await page.getByRole('searchbox').fill('громов');
  await value(page, 'Громов').click();
  await closeDialogs(page);
  await chips(page).toEqual([assigned, statuses]);
  held.release();
  await count(page).toBe(6);

  await part(page, 'filterButton').click();
  await part(page, 'filterByInspectionDate').click();
  const { startTime } = (await findRequest(space, REJECTED_YESTERDAY))!;
  // The first week of a month also has empty cells for the days before it.
  const day = page.locator(`[data-day="${dayOf(startTime)}"] button`);
  await part(page, 'nextMonthButton').waitFor();
  if (!(await day.count())) await part(page, 'prevMonthButton').click();
  await day.click();
  expect(await findSerious(page, '[role=dialog]')).toEqual([]);
  await part(page, 'applyButton').click();
  await closeDialogs(page);
  await count(page).toBe(2);

  await part(page, 'moreButton').click();
  await page.getByRole('dialog').getByText(generate).click();
  await page.getByRole('dialog').getByText('Weekly summary').click();
  await page.getByRole('dialog').getByRole('textbox', { name: 'Week' }).fill('12');
  await page.getByRole('dialog').getByRole('button', { name: make, exact: true }).click();
  await notice(page, formed).waitFor();
  await closeDialogs(page);
  const ids = [expect.any(String), expect.any(String)];
  await expect
    .poll(async () => (await space.requests(GENERATE)).map(({ body }) => body))
    .toMatchObject([{ filters: { assignedTo: ids, status: ids, inspectionDate: { startTime: expect.any(Number) } } }]);

  for (const left of [2, 1, 0]) {
    await part(page, 'filterChip').last().locator('.MuiChip-deleteIcon').click();
    await expect.poll(() => part(page, 'filterChip').count()).toBe(left);
  }
  await part(page, 'searchButton').click();
  await page.getByRole('searchbox').fill('пола & уклоны');
  await page.keyboard.press('Enter');
  await closeDialogs(page);
  await chips(page).toEqual(['пола & уклоны']);
  await count(page).toBe(1);
  const colleague = await connect(space.url, 'admin');
  const patch = [{ op: 'replace', path: '/title', value: `${NEW}, пола & уклоны` }];
  const renamed = [(await findRequest(space, NEW))!.id];
  await colleague.send('PATCH', '/platform/inspection-schedule-requests', { ids: renamed, patch });
  await count(page).toBe(2);
  await part(page, 'filterChip').locator('.MuiChip-deleteIcon').click();

  await expect.poll(() => cards(page).first().textContent()).toContain(NEW);
  await part(page, 'moreButton').click();
  await part(page, 'sortByCreateDate').click();
  await expect.poll(() => cards(page).first().textContent()).toContain(OLDEST);
});

/** Opens the menu of a card as the user of this page would. */
async function openMenu(page: Page, title: string): Promise<void> {
  await rest(page);
  if (!(await page.evaluate(() => navigator.maxTouchPoints))) return card(page, title).click({ button: 'right' });
  await card(page, title).scrollIntoViewIfNeeded();
  const { x, y } = (await card(page, title).boundingBox())!;
  const finger = await page.context().newCDPSession(page);
  await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x: x + 40, y: y + 60 }] });
  await page.getByRole('menu').waitFor();
  await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  await rest(page);
}

test.each([
  { locale: 'en', width: 1440 },
  { locale: 'ru', width: 390, touch: true },
] as const)('a reviewer decides and an author withdraws, from the menu of a card: $locale', async (screen) => {
  const { page, space } = await list({ as: 'clarke', ...screen });
  const option = (name: string) => part(page, 'statusOption').filter({ hasText: name });
  const statusOf = async (title: string) => (await findRequest(space, title))?.status;
  await card(page, NEWEST).waitFor();
  await openMenu(page, NEWEST);
  await expect.poll(() => part(page, 'deleteScheduleButton').getAttribute('aria-disabled')).toBe('true');
  expect(await findSerious(page, '[role=dialog]')).toEqual([]);
  await part(page, 'changeStatusButton').click();
  await option('Отклонена').waitFor();
  await expect.poll(() => part(page, 'statusOption').allTextContents()).toEqual(['Новая', 'Принята', 'Отклонена']);
  await rest(page);
  expect(await findSerious(page, '[role=dialog]')).toEqual([]);
  await option('Отклонена').click();
  await notice(page, 'Укажите причину отклонения.').waitFor();
  await closeDialogs(page);
  await expect.poll(() => statusOf(NEWEST)).toBe(idOf('inspection_statuses  Назначена'));

  const author = await list({ as: 'petrov', space, ...screen });
  await card(author.page, NEWEST).waitFor();
  await openMenu(page, NEWEST);
  await part(page, 'changeStatusButton').click();
  if (screen.locale === 'en') {
    await rest(page);
    // These letters are commands of the page.
    await page.keyboard.type('fc');
    await expect.poll(() => page.getByRole('searchbox').inputValue()).toBe('fc');
    await page.getByRole('searchbox').fill('прин');
    await expect.poll(() => part(page, 'statusOption').count()).toBe(1);
  }
  await option('Принята').click();
  await card(page, NEWEST).filter({ hasText: 'Принята' }).waitFor();
  await expect.poll(() => statusOf(NEWEST)).toBe(idOf('inspection_statuses  Принята'));
  await openMenu(page, NEWEST);
  await expect.poll(() => part(page, 'changeStatusButton').getAttribute('aria-disabled')).toBe('true');

  await card(author.page, NEWEST).filter({ hasText: 'Принята' }).waitFor();

  const title = 'Анкеровка выпусков колонн';
  await card(author.page, title).waitFor();
  await waitUntilQuiet(author.page);
  const remove = async () => {
    await openMenu(author.page, title);
    await part(author.page, 'deleteScheduleButton').click();
    await part(author.page, 'applyDeleteScheduleButton').click();
  };
  await space.setFaults({ match: 'DELETE /platform/inspection-schedule-requests', nth: 1, refuse: 129 });
  await remove();
  await notice(author.page, /./).waitFor();
  await card(author.page, title).waitFor();
  await expect.poll(() => space.requests('DELETE /platform/form-instances')).toEqual([]);
  await closeDialogs(author.page);
  await remove();
  await card(author.page, title).waitFor({ state: 'detached' });
  await card(page, title).waitFor({ state: 'detached' });
  await expect.poll(() => findRequest(space, title)).toBeUndefined();
});

const setHook = async (space: Space, type: string, text: string) => {
  const { send } = await connect(space.url, 'admin');
  const patch = [{ op: 'add', path: '/function', value: text }];
  const ids = [idOf(`hook inspection-request ${type}`)];
  await expect.poll(() => send('PATCH', '/platform/hooks', { ids, patch })).toMatchObject({ status: 200 });
};

test('a failed load can be repeated, broken hooks hide no request, and the keys of the list act nowhere else', async () => {
  const space = new Space();
  // All of them: an event right after the start may make the list read again by itself.
  await space.setFaults({ match: SEARCH, refuse: 129 });
  const { page } = await list({ as: 'petrov', space });
  await page.getByRole('button', { name: 'Try again' }).waitFor();
  await waitUntilQuiet(page);
  await space.clearFaults();
  await goTo(page, '#/favorite');
  await goTo(page, '#/schedule');
  await card(page, NEWEST).waitFor();
  await scrollTo(page, OLDEST);

  await rest(page);
  await setHook(space, 'canCreate', '() => false');
  await expect.poll(() => part(page, 'createScheduleButton').isDisabled()).toBe(true);
  await page.keyboard.press('c');
  await setHook(space, 'onChange', '() => { throw new Error("broken"); }');
  await setHook(space, 'canDelete', '() => { for (;;); }');
  await waitUntilQuiet(page);
  await count(page).toBe(ALL);
  await openMenu(page, NEWEST);
  await expect.poll(() => part(page, 'deleteScheduleButton').getAttribute('aria-disabled')).toBe('true');
  await page.keyboard.press('Escape');
  await closeDialogs(page);

  await waitUntilQuiet(page);
  await space.setFaults({ match: SEARCH, nth: 1, refuse: 129 });
  await page.keyboard.press('Control+f');
  await page.getByRole('searchbox').fill('пола & уклоны');
  await page.keyboard.press('Enter');
  await page.getByRole('button', { name: 'Try again' }).click();
  await count(page).toBe(1);

  await rest(page);
  await page.keyboard.press('Control+k');
  await expect.poll(() => part(page, 'createScheduleButton').last().getAttribute('aria-disabled')).toBe('true');
  await page.getByRole('dialog').getByText('Report list').click();
  await page.locator('.page-report-list').waitFor();
  await closeDialogs(page);
  for (const key of ['f', 'c', 'Control+k']) await page.keyboard.press(key);
  await rest(page);
  await expect.poll(() => page.getByRole('dialog').count()).toBe(0);
});
