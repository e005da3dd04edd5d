/*
 * Checks that an organisation's address brings its own task rows, wording and help page, and that
 * another organisation then gets the usual ones. It is one long journey on one phone and one
 * space: enter, look through the pages, log out, leave the organisation, enter the next. The order
 * carries the meaning, since the second half shows that nothing of the first organisation stays
 * behind.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { idOf } from '../../local/server/sample/idOf.ts';
import { projects } from '../../local/server/sample/places.ts';
import { findSerious } from '../steps/findSerious.ts';
import { openApp, Space } from '../steps/journey.ts';
import { expectDashboardOf, goTo, logIn } from '../steps/loginPage.ts';
import { rest, tap } from '../steps/olderPages.ts';
import { addressOf } from '../steps/projectPages.ts';

const TASKS = addressOf('project-remarks', projects.house1);
const CRACK = 'Трещина в штукатурке у лифтового холла';

/**
 * Containers marked as sliding are left out, so a page that is still moving in or out does not
 * match.
 */
const shown = (page: Page, id: string) => page.locator(`.kv-container:not(.kv-slide) .page-${id}`);
/** The cell in which only the organisation's own rows have the assignee. */
const ownRow = (page: Page, id: string) =>
  shown(page, id).locator('.remark-item-tr', { hasText: CRACK }).locator('.def-info', { hasText: 'Игорь Петров' });

/**
 * Needs the app to stand at the form that asks for the server's address. Both calls log in as the
 * same user, so the organisation is what differs between the two halves.
 */
async function enter(page: Page, space: Space, organisation: string): Promise<void> {
  const address = page.getByLabel('URL-адрес');
  await address.fill(`${space.url}/org/${organisation}`);
  await rest(page);
  await page.getByRole('button', { name: 'Продолжить' }).click();
  await logIn(page, 'orlova');
  await expectDashboardOf(page, 'Марина Орлова');
}

test('an organisation has rows, words and a help page of its own, and the next one has the usual ones', async () => {
  const space = new Space();
  const { page } = await openApp({ space, locale: 'ru', phone: true });
  await enter(page, space, 'o-tz');
  await goTo(page, '#/favorite');
  await ownRow(page, 'favorite').waitFor();
  await shown(page, 'favorite').getByRole('heading', { name: 'Предписания' }).waitFor();
  await rest(page);
  await tap(ownRow(page, 'favorite'));
  await page.getByRole('dialog').locator('textarea', { hasText: CRACK }).first().waitFor();

  await goTo(page, TASKS);
  await ownRow(page, 'project-remarks').waitFor();
  await rest(page);
  expect(await findSerious(page, '.page-project-remarks')).toEqual([]);
  await tap(ownRow(page, 'project-remarks'));
  const dialog = page.getByRole('dialog');
  await dialog.locator('textarea', { hasText: CRACK }).first().waitFor();
  // Changes the address under the open dialog, which has to close without a button being pressed.
  await goTo(page, `${TASKS}/x`);
  await dialog.waitFor({ state: 'detached' });
  await rest(page);
  for (const name of ['Скачать отчёт (XLS)', 'Распечатать предписание']) {
    await tap(page.getByRole('button', { name }));
    await dialog.waitFor();
    await page.keyboard.press('Escape');
    // Without this wait, the dialog that is still closing could pass for the one the next button
    // should open.
    await dialog.waitFor({ state: 'detached' });
    await rest(page);
  }
  const list = shown(page, 'project-remarks').locator('.remarks-list');
  // The width is taken before the search, because the ordering control is hidden during it and the
  // list must not change its width as a result.
  const { width } = (await list.boundingBox())!;
  await page.getByPlaceholder('Поиск...').fill('трещина');
  await shown(page, 'project-remarks').locator('.remarks-order.is-hidden').waitFor({ state: 'attached' });
  await expect.poll(async () => (await list.boundingBox())?.width).toBe(width);

  await goTo(page, '#/help');
  // A text that must be there is awaited first; isVisible answers false for a page that is not
  // drawn yet, and the checks below would then prove nothing.
  await shown(page, 'help').getByText('Решение проблем').waitFor();
  for (const hidden of ['Видеоуроки', 'Поддержка']) {
    await expect.poll(() => shown(page, 'help').getByText(hidden).isVisible()).toBe(false);
  }

  await goTo(page, '#/app-settings');
  await shown(page, 'app-settings').waitFor();
  await rest(page);
  await tap(page.locator('.do-logout'));
  await tap(page.locator('dialog button').first());
  // Logging out leads to the login page, still within the organisation. The second button of this
  // name leaves that too and brings back the address form that `enter` needs.
  await shown(page, 'login').getByRole('button', { name: 'Выйти' }).waitFor();
  await rest(page);
  await tap(shown(page, 'login').getByRole('button', { name: 'Выйти' }));
  await enter(page, space, 'stroygrad');
  await goTo(page, '#/favorite');
  await shown(page, 'favorite')
    .locator(`[data-id="${idOf('task 0')}"] .context-menu-btn`)
    .waitFor();
  await shown(page, 'favorite').getByRole('heading', { name: 'Замечания' }).waitFor();
  // Comes after the usual row and heading have appeared, so zero is not just the count of an empty
  // list.
  await expect.poll(() => ownRow(page, 'favorite').count()).toBe(0);
  await goTo(page, TASKS);
  await shown(page, 'project-remarks').locator('.task-card', { hasText: CRACK }).waitFor();
});
