import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { valueOf } from '../../local/server/sample/dictionaries.ts';
import { findHardToHit } from '../steps/findHardToHit.ts';
import { findSerious } from '../steps/findSerious.ts';
import { listOf, row, saveButton } from '../steps/formPages.ts';
import { openApp } from '../steps/journey.ts';
import { rest } from '../steps/olderPages.ts';

const REQUIRED = 'Поле обязательно для заполнения';
const NEW_ROW = 'Плита пола, 12.5 м³';

const field = (page: Page, name: string) => page.getByRole('textbox', { name });
const group = (page: Page, name: string) => page.getByRole('group', { name, exact: true });
const press = (place: Page | Locator, name: string) => place.getByRole('button', { name, exact: true }).click();
const messages = (page: Page) => page.locator('form p.Mui-error').allTextContents();
const dialog = (page: Page) => page.getByRole('dialog').last();

/** Types over what the field holds, as a user does: the mask of a date sets the points. */
async function retype(input: Locator, text: string): Promise<void> {
  await input.click();
  await input.press('ControlOrMeta+A');
  await input.pressSequentially(text);
}

async function chooseIn(page: Page, name: string, ...steps: string[]): Promise<void> {
  await group(page, name).getByRole('button').first().click();
  for (const step of steps) await dialog(page).getByText(step, { exact: true }).click();
}

test('a new form takes every type of value, and shows the same when it is opened again', async () => {
  const at = listOf('concrete-pour');
  const { page, space } = await openApp({ as: 'orlova', at, width: 390, touch: true, locale: 'ru' });
  const created = () => space.requests('POST /platform/form-instances');
  await page.locator('[data-ui-test=addFormInstance]').click();
  const save = page.locator('[data-ui-test=applyCreateButton]');

  await save.click();
  await expect.poll(() => messages(page)).toEqual([REQUIRED, REQUIRED, REQUIRED, REQUIRED]);
  const name = field(page, 'Конструкция');
  await expect.poll(async () => (await name.boundingBox())!.y).toBeGreaterThan(0);
  await expect.poll(() => created()).toEqual([]);

  await name.fill('Пл');
  await field(page, 'Примечание').click();
  await expect
    .poll(() => messages(page))
    .toEqual(['Должно быть не короче, чем 3 символа', REQUIRED, REQUIRED, REQUIRED]);
  await name.fill('Плита пола');

  await chooseIn(page, 'Место работ', 'Корпус 2');
  await dialog(page).getByText('2 этаж').waitFor();
  await press(dialog(page), 'Назад');
  await dialog(page).getByText('Подземный паркинг').waitFor();
  await dialog(page).getByPlaceholder('Поиск').fill('лестница');
  await dialog(page).getByText('Корпус 1, 3 этаж, Лестница Л1').click();
  await group(page, 'Место работ').getByText('Корпус 1, 3 этаж, Лестница Л1').waitFor();

  await retype(field(page, 'Дата бетонирования'), '08092026');
  await retype(field(page, 'Начало укладки'), '080920260730');
  const end = field(page, 'Конец укладки');
  await retype(end, '310220261200');
  await field(page, 'Примечание').click();
  await page.getByText('Неверная дата').waitFor();
  await retype(end, '090920260900');
  await end.locator('xpath=..').getByRole('button').click();
  await dialog(page).getByRole('gridcell', { name: '8', exact: true }).click();
  await press(dialog(page), 'PM');
  await press(dialog(page), 'ОК');
  await expect.poll(() => end.inputValue()).toBe('08.09.2026 21:00');

  await field(page, 'Объём').pressSequentially('12,5');
  await page.getByLabel('Класс бетона').click();
  await expect.poll(() => page.getByRole('option', { name: 'B20' }).getAttribute('aria-disabled')).toBe('true');
  await page.getByRole('option', { name: 'B25' }).click();
  await press(page, 'Лоток');

  await chooseIn(page, 'Материалы');
  const last = dialog(page).getByText('Щебень гранитный 5–20, м³');
  await expect
    .poll(async () => {
      await dialog(page).getByRole('checkbox').last().scrollIntoViewIfNeeded();
      return last.count();
    })
    .toBe(1);
  await last.click();
  await press(dialog(page), 'Готово');

  const trucks = group(page, 'Номера миксеров');
  for (const number of ['А 214 КР', 'М 037 ТО']) {
    await press(trucks, 'Добавить');
    await trucks.getByRole('textbox').last().fill(number);
  }
  await press(trucks, 'Удалить: 1');
  await expect.poll(() => trucks.getByRole('textbox').count()).toBe(1);

  await page.getByRole('checkbox', { name: 'Зимнее бетонирование' }).click();
  await field(page, 'Температура').fill('5');
  await chooseIn(page, 'Звено');
  for (const name of ['Игорь Петров', 'Олег Смирнов']) {
    await dialog(page).getByPlaceholder('Поиск').fill(name);
    await dialog(page).getByText(name, { exact: true }).click();
  }
  await dialog(page).getByPlaceholder('Поиск').fill('Виктор Кузнецов');
  await dialog(page).getByText('Ничего не найдено').waitFor();
  await press(dialog(page), 'Готово');
  await page.getByRole('checkbox', { name: 'Арматура' }).click();
  for (const [point, answer] of [
    ['Отобраны образцы-кубы', 'Да'],
    ['Осадка конуса', 'Нет'],
    ['Осадка конуса', 'Нет'],
  ]) {
    await press(page.getByRole('group', { name: point }), answer!);
  }
  await press(page.getByRole('group', { name: 'Осадка конуса' }), 'Нет');
  await press(page.getByRole('group', { name: 'Осадка конуса' }), 'Нет');
  await retype(field(page, 'Выдерживать до'), '10092026');
  await field(page, 'Выдерживать до').fill('');

  // The last message goes with this press, and the button moves up.
  await page.getByRole('radio', { name: 'Плёнка' }).click();
  await field(page, 'Почта лаборатории').fill('lab');
  await field(page, 'Примечание').click();
  await expect.poll(() => messages(page)).toHaveLength(1);
  expect(await findSerious(page, '[role=dialog]')).toEqual([]);
  expect(await findHardToHit(page, '[role=dialog]')).toEqual([]);
  await field(page, 'Почта лаборатории').fill('lab@stroygrad.example');
  await rest(page);
  await save.click();
  await save.waitFor({ state: 'detached' });

  const [request] = await created();
  const { data } = request!.body as { data: object };
  const time = (day: number, hour = 0, minute = 0) =>
    page.evaluate(
      (at) => new Date(...(at as [number, number, number, number, number])).getTime(),
      [2026, 8, day, hour, minute],
    );
  expect(data).toMatchObject({
    element: 'Плита пола',
    place: [valueOf('places', 'Корпус 1', '3 этаж', 'Лестница Л1')],
    pouredDate: await time(8),
    startedAt: await time(8, 7, 30),
    finishedAt: await time(8, 21),
    volume: 12.5,
    grade: 'B25',
    method: 'chute',
    materials: [valueOf('materials', 'Щебень гранитный 5–20')],
    trucks: ['М 037 ТО'],
    isWinter: true,
    temperature: 5,
    checked: ['rebar'],
    points: { 'mix.2': 'yes' },
    curing: { cover: 'film' },
    laboratory: 'lab@stroygrad.example',
  });

  await row(page, NEW_ROW).click();
  await expect.poll(() => field(page, 'Конструкция').inputValue()).toBe('Плита пола');
  await group(page, 'Звено').getByText('Олег Смирнов').waitFor();
  await expect.poll(() => saveButton(page).count()).toBe(0);
});
