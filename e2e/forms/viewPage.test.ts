import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { idOf } from '../../local/server/sample/idOf.ts';
import { findSerious } from '../steps/findSerious.ts';
import { instanceId } from '../steps/formPages.ts';
import { openApp, type Space } from '../steps/journey.ts';
import { goTo, hashOf } from '../steps/loginPage.ts';
import { holdAnswer } from '../steps/network.ts';
import { rest, tap } from '../steps/olderPages.ts';

const REMARKS = idOf('view remarks');
const QUERY = 'GET /platform/query/execute';
const FIRST = 'Слабая тяга в вентиляции';

const addressOf = (view: string) => `#/view/view-id=${view}`;
const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true });
const rows = (page: Page) => page.locator('[data-ui-test=viewItem]');
const chips = (page: Page) => page.locator('[data-ui-test=filterChip]');

async function lastFilters(space: Space): Promise<unknown> {
  const { query } = (await space.requests(QUERY)).at(-1)!;
  return JSON.parse(query.filters?.[0] ?? '{}');
}

async function openMenuItem(page: Page, name: string): Promise<void> {
  await page.locator('[data-ui-test=headerMenu]').click();
  await page.getByRole('dialog').getByRole('button', { name }).click();
  await heading(page, 'Замечания стройконтроля').waitFor();
  await rows(page).first().waitFor();
  await rest(page);
}

test('a view opens from the menu, is filtered by keys alone, and creates an item with the values of its filters', async () => {
  const { page, space } = await openApp({ as: 'orlova', width: 1440 });
  const dialog = page.getByRole('dialog');
  await page.locator('.project-row').first().waitFor();
  await rest(page);
  await openMenuItem(page, 'Замечания');
  expect(await findSerious(page, '.page-view')).toEqual([]);

  await page.keyboard.press('f');
  await expect
    .poll(() => dialog.getByRole('searchbox').evaluate((field) => field === document.activeElement))
    .toBe(true);
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('Enter');
  const text = dialog.getByRole('textbox', { name: 'Что не так' });
  await text.waitFor();
  // These letters are commands of the page.
  await page.keyboard.type('fCi');
  await expect.poll(() => text.inputValue()).toBe('fCi');
  await text.fill('арматура');
  await page.keyboard.press('Control+Enter');
  await dialog.waitFor({ state: 'detached' });
  await expect.poll(() => rows(page).count()).toBe(5);

  await rest(page);
  await page.keyboard.press('f');
  await dialog.getByRole('searchbox').fill('откр');
  await expect.poll(() => dialog.getByRole('checkbox').count()).toBe(1);
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('Space');
  await expect.poll(() => dialog.getByRole('checkbox').getAttribute('aria-checked')).toBe('true');
  expect(await findSerious(page, '[role=dialog]')).toEqual([]);
  await page.keyboard.press('Control+Enter');
  await dialog.waitFor({ state: 'detached' });
  await expect.poll(() => chips(page).allTextContents()).toEqual(['арматура', 'Только открытые']);
  await expect.poll(() => lastFilters(space)).toEqual({ title: 'арматура', data: { status: ['opened'] } });

  // A chip opens its own filter. What is cancelled there is forgotten.
  await rest(page);
  await chips(page).first().click();
  await text.fill('плитка');
  await dialog.getByRole('button', { name: 'Cancel' }).click();
  await dialog.waitFor({ state: 'detached' });
  await expect.poll(() => chips(page).first().textContent()).toBe('арматура');

  await rest(page);
  await rows(page).first().click({ button: 'right' });
  await rest(page);
  await page.getByRole('menuitem', { name: 'Generate document' }).click();
  await dialog.getByText('Письмо с перечнем').click();
  await dialog.getByRole('textbox', { name: 'Кому' }).fill('Подрядчику');
  await dialog.getByRole('button', { name: 'Generate', exact: true }).click();
  await dialog.waitFor({ state: 'detached' });
  const [order] = await space.requests('POST /platform/report-templates/generateReport');
  expect(order!.body).toMatchObject({ filters: { title: 'арматура', ids: [idOf('remark 80')] } });

  await rest(page);
  await page.keyboard.press('c');
  await expect.poll(() => dialog.getByRole('textbox', { name: /Что не так/ }).inputValue()).toBe('арматура');
  await dialog.getByRole('textbox', { name: /Что не так/ }).fill('Оголена арматура балки');
  await page.locator('[data-ui-test=applyCreateButton]').click();
  await rows(page).getByText('балки').waitFor();

  await rest(page);
  await page.getByRole('button', { name: 'Reset all' }).click();
  await rows(page).getByText(FIRST).waitFor();
  await expect.poll(() => chips(page).count()).toBe(0);
});

test('an address opens an item again; unknown views and items break nothing, and the newest address wins', async () => {
  const { page } = await openApp({ as: 'orlova', at: '#/view-list' });
  const what = page.getByRole('dialog').getByRole('textbox', { name: /Что не так/ });
  async function openItem(): Promise<void> {
    await page.getByRole('button', { name: 'Замечания стройконтроля' }).click();
    await rows(page).getByText(FIRST).first().click();
    await expect.poll(() => what.inputValue()).toBe(FIRST);
    await expect.poll(() => hashOf(page)).toBe(`${addressOf(REMARKS)}/view-item-id=${idOf('remark 99')}`);
  }
  async function closeItemAndGoBack(): Promise<void> {
    await rest(page);
    await page.keyboard.press('Escape');
    await what.waitFor({ state: 'detached' });
    await expect.poll(() => hashOf(page)).toBe(addressOf(REMARKS));
    await rest(page);
    await page.locator('.page-view [data-ui-test=headerBack]').click();
  }
  await openItem();
  await closeItemAndGoBack();
  await heading(page, 'Views').waitFor();
  expect(await findSerious(page, '.page-view-list')).toEqual([]);
  await rest(page);

  await openItem();
  await page.reload();
  await expect.poll(() => what.inputValue()).toBe(FIRST);
  await closeItemAndGoBack();
  await heading(page, 'Views').waitFor();

  await goTo(page, `${addressOf(REMARKS)}/view-item-id=unknown`);
  await rows(page).first().waitFor();
  await rest(page);
  await expect.poll(() => hashOf(page)).toBe(addressOf(REMARKS));
  await page.keyboard.press('f');
  await page.getByRole('dialog').getByRole('button', { name: 'Устранить до' }).click();
  await page.getByRole('dialog').getByRole('textbox', { name: 'Start' }).waitFor();
  await page.keyboard.press('Escape');
  await page.getByRole('dialog').waitFor({ state: 'detached' });

  // The same view is already open.
  await goTo(page, `${addressOf(REMARKS)}/view-item-id=${idOf('remark 99')}`);
  await expect.poll(() => what.inputValue()).toBe(FIRST);

  // An item of another view takes its place.
  await goTo(page, `${addressOf(idOf('view permits'))}/view-item-id=${instanceId('permit-to-work', 1)}`);
  await what.waitFor({ state: 'detached' });
  await page.getByRole('dialog').getByText('Permit to work').waitFor();
  await rest(page);
  await page.keyboard.press('Escape');
  await page.getByRole('dialog').waitFor({ state: 'detached' });

  await goTo(page, addressOf('unknown'));
  await page.getByText('This view is not available').waitFor();
  const held = await holdAnswer(page, /\/platform\/views\?/);
  await goTo(page, addressOf(idOf('view building')));
  await expect.poll(() => held.count).toBe(1);
  await goTo(page, addressOf(idOf('view permits')));
  await heading(page, 'Permits to work').waitFor();
  await rows(page).first().waitFor();
  await rest(page);
  const shown = await rows(page).count();
  held.release();
  await rest(page);
  await expect
    .poll(async () => [await rows(page).count(), await heading(page, 'Permits to work').count()])
    .toEqual([shown, 1]);
});

test('on a phone, a period that cannot be is not applied; its chip takes the right one away again', async () => {
  const at = addressOf(REMARKS);
  const { page, space } = await openApp({ as: 'orlova', locale: 'ru', width: 390, touch: true, at });
  const dialog = page.getByRole('dialog');
  const apply = page.locator('[data-ui-test=applyButton]');
  const until = dialog.getByRole('textbox', { name: 'Окончание' });
  async function typeEnd(day: string, isWrong: boolean): Promise<void> {
    await until.fill(day);
    await expect.poll(() => until.getAttribute('aria-invalid')).toBe(String(isWrong));
    await expect.poll(() => apply.isEnabled()).toBe(!isWrong);
  }
  await rows(page).first().waitFor();
  await rest(page);
  expect(await findSerious(page, '.page-view')).toEqual([]);
  await tap(page.locator('[data-ui-test=filterButton]'));
  await tap(dialog.getByRole('button', { name: 'Устранить до' }));
  await dialog.getByRole('textbox', { name: 'Начало' }).fill('12.08.2026');
  await typeEnd('13.08.2026', false);
  await typeEnd('31.09.2026', true);
  await typeEnd('11.08.2026', true);
  await typeEnd('13.08.2026', false);
  expect(await findSerious(page, '[role=dialog]')).toEqual([]);
  await tap(apply);
  await expect.poll(() => chips(page).allTextContents()).toEqual(['12 авг - 13 авг']);
  const [start, end] = [new Date(2026, 7, 12), new Date(2026, 7, 14)].map(Number) as [number, number];
  await expect.poll(() => lastFilters(space)).toEqual({ data: { dueDate: { start, end: end - 1 } } });

  await tap(chips(page).locator('.MuiChip-deleteIcon'));
  await expect.poll(() => chips(page).count()).toBe(0);
  await expect.poll(() => lastFilters(space)).toEqual({});
});
