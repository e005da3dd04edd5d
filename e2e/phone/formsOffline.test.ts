import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { valueOf } from '../../local/server/sample/dictionaries.ts';
import { awaitSync, restartOffline, setFlightMode } from '../steps/flightMode.ts';
import { Colleague, instanceId, listOf, pressSave, row, saveButton } from '../steps/formPages.ts';
import { openApp } from '../steps/journey.ts';
import { goTo } from '../steps/loginPage.ts';
import { rest, tap } from '../steps/olderPages.ts';
import { skipTime } from '../steps/passTimeUntil.ts';

const ID = instanceId('concrete-pour', 5);

const field = (page: Page, name: string) => page.getByLabel(name, { exact: false });
const dialog = (page: Page) => page.getByRole('dialog').last();

async function openList(page: Page): Promise<void> {
  await goTo(page, listOf('concrete-pour'));
  await row(page, 'Колонны 2 этажа').waitFor();
  await rest(page);
}

const PLACE = 'Корпус 2, 2 этаж, Лестница Л1';
const place = (page: Page) => page.getByRole('group', { name: 'Место работ' });

/** Folder by folder, in the phone's copy of the dictionary. */
async function choosePlace(page: Page): Promise<void> {
  await place(page).getByRole('button').first().click();
  for (const step of ['Корпус 2', '2 этаж', PLACE]) await tap(dialog(page).getByText(step, { exact: true }));
  await place(page).getByText(PLACE).waitFor();
}

test('forms are filled in without a network, outlive a restart, and reach the server once', async () => {
  const { page, space } = await openApp({ as: 'orlova', phone: true, clock: true, locale: 'ru' });
  const offline = await restartOffline(page);

  await openList(page);
  await row(page, 'Колонны 2 этажа').click();
  await field(page, 'Конструкция').fill('Колонны 2 этажа, ось Б');
  await choosePlace(page);
  await pressSave(page);
  await saveButton(page).waitFor({ state: 'detached' });
  await dialog(page).locator('[data-ui-test=comeBackButton]').click();
  await dialog(page).waitFor({ state: 'detached' });
  await row(page, 'Колонны 2 этажа, ось Б').waitFor();

  await page.locator('[data-ui-test=addFormInstance]').click();
  await field(page, 'Конструкция').fill('Плита балкона');
  await field(page, 'Объём').fill('2');
  await field(page, 'Класс бетона').click();
  await page.getByRole('option', { name: 'B25' }).click();
  await choosePlace(page);
  await page.getByRole('radio', { name: 'Плёнка' }).click();
  await page.locator('[data-ui-test=applyCreateButton]').click();
  await row(page, 'Плита балкона, 2 м³').waitFor();

  await page.reload();
  await offline.waitFor();
  await openList(page);
  await row(page, 'Плита балкона, 2 м³').click();
  await place(page).getByText(PLACE).waitFor();

  await space.clearFaults();
  await setFlightMode(page, false);
  const sent = async () =>
    (await space.requests()).filter(({ method, path }) => method !== 'GET' && path === '/platform/form-instances');
  await expect
    .poll(async () => (await skipTime(page), (await sent()).map(({ method }) => method)), {
      timeout: 60_000,
    })
    .toEqual(['PATCH', 'POST']);
  const { data, title } = await new Colleague(space, 'admin').read(ID);
  expect([title, data.place]).toEqual([
    'Колонны 2 этажа, ось Б, 27 м³',
    [valueOf('places', 'Корпус 2', '2 этаж', 'Лестница Л1')],
  ]);
});

test('what is being filled in outlives a phone app that is killed, and is gone once it is saved or given up', async () => {
  const { page } = await openApp({ as: 'orlova', phone: true, locale: 'ru' });
  const kept = () =>
    page.evaluate(async () => {
      const { files } = globalThis.localPhone!;
      return files.readText(`${files.dataFolder}drafts.text`).catch(() => '');
    });
  const restart = async () => {
    await page.evaluate(() => globalThis.localPhone!.kill());
    await page.reload();
    await openList(page);
  };
  const add = page.locator('[data-ui-test=addFormInstance]');
  await awaitSync(page);
  await openList(page);
  await add.click();
  await field(page, 'Конструкция').fill('Плита балкона');
  await expect.poll(kept).toContain('Плита балкона');
  await restart();
  await add.click();
  await expect.poll(() => field(page, 'Конструкция').inputValue()).toBe('Плита балкона');
  await dialog(page).getByRole('button', { name: 'Назад' }).click();
  await page.locator('[data-ui-test=resetButton]').click();
  await expect.poll(kept).toBe('[]');

  await row(page, 'Колонны 2 этажа').click();
  await field(page, 'Конструкция').fill('Колонны, ось Б');
  await expect.poll(kept).toContain('ось Б');
  await restart();
  await row(page, 'Колонны 2 этажа').click();
  await expect.poll(() => field(page, 'Конструкция').inputValue()).toBe('Колонны, ось Б');
  await pressSave(page);
  await expect.poll(kept).toBe('[]');
});
