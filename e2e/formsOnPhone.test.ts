import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { Colleague, instanceId, listOf, row, saveButton } from './formPages.ts';
import { openApp, type Space } from './journey.ts';
import { goTo } from './loginPage.ts';
import { rest } from './olderPages.ts';

const COLUMNS = 'Колонны 2 этажа';

const setFlightMode = (page: Page, isOn: boolean) =>
  page.evaluate((wanted) => globalThis.localPhone!.setFlightMode(wanted), isOn);

const countRows = (page: Page, type: string) =>
  page.evaluate(
    async (table) => (await globalThis.localPhone!.realmDatabase.read({ type: table, query: [] })).length,
    type,
  );

const writesOf = async (space: Space) =>
  (await space.requests()).filter(({ method, path }) => method !== 'GET' && path === '/platform/form-instances');

async function restart(page: Page): Promise<void> {
  await page.reload();
  await row(page, COLUMNS).waitFor();
  await rest(page);
}

test('forms are filled in without a connection, outlive a restart, and reach the server once', async () => {
  const { page, space } = await openApp({ as: 'petrov', phone: true, clock: true, locale: 'ru' });
  await page.getByRole('status').filter({ hasText: 'Готово к работе в офлайне' }).waitFor({ timeout: 60_000 });
  await expect.poll(() => countRows(page, 'dictionary')).toBe(2);
  await goTo(page, listOf('concrete-pour'));
  await row(page, COLUMNS).waitFor();
  await setFlightMode(page, true);
  await restart(page);

  const form = page.getByRole('dialog', { name: 'Приёмка бетонирования' });
  await page.locator('[data-ui-test=addFormInstance]').click();
  await form.getByLabel('Конструкция').fill('Колонны 3 этажа');
  await form.getByLabel('Объём, м³').fill('31');
  await form.getByLabel('Класс бетона').click();
  await page.getByRole('option', { name: 'B30' }).click();
  await form.getByRole('group', { name: 'Место работ' }).getByRole('button', { name: 'Добавить' }).click();
  for (const name of ['Корпус 2', '3 этаж', 'Оси 4–8 / А–Г']) await page.getByText(name).last().click();
  await form.getByText('Корпус 2, 3 этаж, Оси 4–8 / А–Г').waitFor();
  await form.getByRole('radio', { name: 'Плёнка' }).click();
  await form.locator('[data-ui-test=applyCreateButton]').click();
  await row(page, 'Колонны 3 этажа, 31 м³').waitFor();

  await rest(page);
  await row(page, COLUMNS).click();
  await page.getByLabel('Объём, м³').fill('28');
  await saveButton(page).click();
  await row(page, `${COLUMNS}, 28 м³`).waitFor({ state: 'attached' });

  await restart(page);
  await row(page, 'Колонны 3 этажа, 31 м³').waitFor();
  await row(page, `${COLUMNS}, 28 м³`).waitFor();
  expect(await writesOf(space)).toEqual([]);

  await setFlightMode(page, false);
  await expect.poll(async () => (await writesOf(space)).length).toBe(2);
  const created = (await writesOf(space))[0]!.body as { id: string };
  const office = new Colleague(space, 'admin');
  expect(await office.read(created.id)).toMatchObject({
    title: 'Колонны 3 этажа, 31 м³',
    data: { volume: 31, grade: 'B30', place: [expect.any(String)], responsible: [expect.any(String)] },
    metadata: { savedBy: 'Игорь Петров' },
  });
  expect(await office.read(instanceId('concrete-pour', 5))).toMatchObject({ data: { volume: 28, grade: 'B25' } });
  await page.locator('body:not(.show-header-sync)').waitFor();
  expect((await writesOf(space)).map(({ method }) => method)).toEqual(['POST', 'PATCH']);
});
