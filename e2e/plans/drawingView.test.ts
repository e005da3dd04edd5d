import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import type { CafmFormData } from '~/screens/views/cafm/CafmFormData';
import { connect } from '../../local/server/http/connect.ts';
import { idOf } from '../../local/server/sample/idOf.ts';
import { chooseTool, countMarks, drag, readMarks } from '../steps/drawings.ts';
import { findSerious } from '../steps/findSerious.ts';
import { openApp, Space } from '../steps/journey.ts';
import { goTo } from '../steps/loginPage.ts';
import { holdAnswer } from '../steps/network.ts';
import { rest } from '../steps/olderPages.ts';

const AT = `#/view/view-id=${idOf('view equipment')}`;

const chooseFloor = (page: Page, name: string) =>
  page.locator('[data-ui-test=filterSidebar]').getByText(name, { exact: true }).click();
const card = (page: Page) => page.locator('[data-ui-test=pinCard]');

test('the items of a floor are pins on its drawing: a tap shows one, and a new one begins with its place', async () => {
  const { page, space } = await openApp({ as: 'orlova', width: 1440 });
  await goTo(page, AT);
  await page.getByText('Выберите этаж').waitFor();
  await rest(page);
  await space.clearFaults();
  await chooseFloor(page, '1 этаж');
  await expect.poll(() => countMarks(page)).toBe(30);
  const queries = (await space.requests('GET /platform/query/execute')).filter(({ query }) => query.filters?.[0]);
  expect(queries.map(({ query }) => query.offset![0])).toEqual(['0', '12', '24']);
  expect(await findSerious(page, '.page-view')).toEqual([]);

  const pin = (await readMarks(page)).find(({ id }) => id === idOf('pin Щит освещения 1.02'))!;
  // A press that moves the drawing is no tap.
  await drag(page, pin.at, [pin.at[0] + 60, pin.at[1]], pin.at);
  await drag(page, pin.at);
  await card(page).getByText('Щит освещения 1.02').waitFor();
  const shown = () => readMarks(page).then((marks) => marks.map(({ name }) => name).join());
  await expect.poll(shown).toBe('anno-box,anno-image');
  await card(page).getByRole('button', { name: 'Open' }).click();
  await expect.poll(() => page.getByLabel('Название').inputValue()).toBe('Щит освещения 1.02');
  // The form shows the same place on the same drawing. There is one viewer, which comes back to the page afterwards.
  await rest(page);
  await page.getByRole('group', { name: 'Место на чертеже' }).getByText('1 этаж').click();
  await page.getByRole('toolbar').waitFor();
  await rest(page);
  await page.keyboard.press('Escape');
  await page.getByRole('toolbar').waitFor({ state: 'detached' });
  await rest(page);
  await page.keyboard.press('Escape');
  await page.getByLabel('Название').waitFor({ state: 'detached' });
  await expect.poll(shown).toBe('anno-box,anno-image');
  await card(page).getByText('Щит освещения 1.02').waitFor();
  await page.keyboard.press('Escape');
  await expect.poll(() => countMarks(page)).toBe(30);

  await rest(page);
  await page.locator('[data-ui-test=createButton]').click();
  await page.getByRole('heading', { name: 'Creation' }).waitFor();
  await expect.poll(() => countMarks(page)).toBe(0);
  expect(await findSerious(page, '.page-view')).toEqual([]);
  await chooseTool(page, 'Circle');
  await drag(page, [900, 380], [930, 390]);
  for (const stepBack of [() => page.goBack(), () => page.locator('.page-view .back-action').click()]) {
    await stepBack();
    await page.locator('[data-ui-test=cancelButton]').click();
    await rest(page);
  }
  await page.locator('[data-ui-test=saveButton]').dblclick();
  await page.getByLabel('Название').fill('Датчик дыма');
  await page.locator('[data-ui-test=applyCreateButton]').click();
  await card(page).getByText('Датчик дыма').waitFor();
  await expect.poll(shown).toBe('anno-image,anno-circle');
});

test('no pin of the former floor comes to the next one', async () => {
  const { page } = await openApp({ as: 'orlova', at: AT, width: 1440 });
  await page.getByText('Выберите этаж').waitFor();
  await rest(page);
  const late = await holdAnswer(page, /query\/execute.*document.*offset=12|query\/execute.*offset=12.*document/);
  await chooseFloor(page, '1 этаж');
  await expect.poll(() => late.count).toBe(1);
  await expect.poll(() => countMarks(page)).toBe(12);
  await chooseFloor(page, '2 этаж');
  await expect.poll(() => countMarks(page)).toBe(4);
  late.release();
  await rest(page);
  await expect.poll(() => countMarks(page)).toBe(4);
  await chooseFloor(page, 'Технический этаж');
  await page.getByText('Чертежа ещё нет').waitFor();
});

test('the user is told when a drawing or a part of it is missing, and can load it again', async () => {
  const { page, space } = await openApp({ as: 'orlova', at: AT, width: 1440 });
  await page.getByText('Выберите этаж').waitFor();
  await rest(page);
  const notice = page.getByRole('alert');
  await space.setFaults({ match: 'GET /storage/sheets/cafm-1-ru/manifest.json', refuse: 404 });
  await chooseFloor(page, '1 этаж');
  await notice.filter({ hasText: "The sheet's data is missing" }).waitFor();
  await space.clearFaults();
  await space.setFaults({ match: 'GET /storage/sheets/cafm-2-ru/html5/drawing-0.json', refuse: 404 });
  await chooseFloor(page, '2 этаж');
  await notice.filter({ hasText: 'the drawing is incomplete' }).waitFor();
  await space.clearFaults();
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect.poll(() => countMarks(page)).toBe(4);
});

test('a drawing can be moved while hundreds of its items are still arriving', async () => {
  const space = new Space();
  const server = await connect(space.url, 'admin');
  const { body } = await server.send('GET', `/platform/form-instances?ids=${idOf('Фанкойл 1.01')}`);
  const [{ formId, data }] = body as [{ formId: string; data: { place: CafmFormData } }];
  const { pin, document } = data.place;
  await Promise.all(
    Array.from({ length: 470 }, (_, number) => {
      const point = { x: 500 + (number % 40) * 50, y: 700 + Math.floor(number / 40) * 60 };
      const place = { document, shapes: [], pin: { ...pin, id: idOf(`further pin ${number}`), points: [point] } };
      return server.send('POST', '/platform/form-instances', {
        id: idOf(`further item ${number}`),
        type: 'formInstance',
        formId,
        title: `Датчик ${number}`,
        data: { name: `Датчик ${number}`, place },
      });
    }),
  );

  const { page } = await openApp({ as: 'orlova', at: AT, space, width: 1440 });
  await page.getByText('Выберите этаж').waitFor();
  await rest(page);
  const late = await holdAnswer(page, /query\/execute.*offset=240/);
  await chooseFloor(page, '1 этаж');
  await expect.poll(() => late.count).toBe(1);
  const first = async () => (await readMarks(page)).find(({ id }) => id === pin!.id)!.at;
  const whole = await first();
  // A drawing that fits its place stays in the middle.
  await page.mouse.move(900, 500);
  for (let step = 0; step < 4; step++) await page.mouse.wheel(0, -100);
  await expect.poll(first).not.toEqual(whole);
  await rest(page);
  const [x, y] = await first();
  await drag(page, [900, 700], [950, 680], [1000, 660]);
  const missed = async () => {
    const [left, top] = await first();
    return Math.hypot(left - x - 100, top - y + 40);
  };
  await expect.poll(missed).toBeLessThan(3);
  late.release();
  await expect.poll(() => countMarks(page)).toBe(500);
  await expect.poll(() => missed()).toBeLessThan(3);
});
