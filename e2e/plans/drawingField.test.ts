import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import type { CafmFormData } from '~/screens/views/cafm/CafmFormData';
import { idOf } from '../../local/server/sample/idOf.ts';
import { chooseTool, countMarks, drag, dragFinger, readMarks, readPicture } from '../steps/drawings.ts';
import { findSerious } from '../steps/findSerious.ts';
import { Colleague, pressSave, pressSlidIn } from '../steps/formPages.ts';
import { openApp } from '../steps/journey.ts';
import { holdBack } from '../steps/network.ts';
import { rest } from '../steps/olderPages.ts';

const AT = `#/view/view-id=${idOf('view repairs')}`;
const REPAIR = idOf('repair 1');

const field = (page: Page) => page.getByRole('group', { name: 'Где это' });
const ready = (page: Page) => page.locator('[data-ui-test=saveButton]');
const deleteButton = (page: Page) => page.locator('[data-ui-test=deleteMarkButton]');

async function openRepair(page: Page): Promise<void> {
  await page.getByText('Мигает свет в холле').click();
  await field(page).waitFor();
  await rest(page);
}

async function chooseFloor(page: Page, name: string, readyText: string): Promise<void> {
  await rest(page);
  await field(page).getByRole('button').click();
  await page.getByRole('dialog').last().getByText(name, { exact: true }).click();
  await page.getByRole('button', { name: readyText, exact: true }).click();
}

test('a place is marked on a drawing with every tool, and marks are deleted by the button and by the key', async () => {
  const { page, space } = await openApp({ as: 'orlova', at: AT, width: 1440 });
  await openRepair(page);
  await chooseFloor(page, '2 этаж', 'Ready');
  await chooseTool(page, 'Move');
  expect(await findSerious(page, '[role=dialog]:last-child')).toEqual([]);
  await expect.poll(() => ready(page).count()).toBe(0);
  await page.keyboard.press('Escape');
  await field(page).getByRole('button', { name: 'Select' }).waitFor();

  await chooseFloor(page, '2 этаж', 'Ready');
  for (const [index, tool] of ['Arrow', 'Line', 'Box', 'Circle', 'Cross', 'Pen'].entries()) {
    await chooseTool(page, tool);
    await drag(page, [320 + index * 140, 300], [350 + index * 140, 330], [380 + index * 140, 340]);
    await expect.poll(() => countMarks(page)).toBe(index + 1);
  }
  await chooseTool(page, 'Polygon');
  for (const [x, y] of [
    [400, 500],
    [500, 500],
    [450, 580],
  ] as const) {
    await drag(page, [x, y]);
  }
  // It ends the polygon, and must not close the dialog.
  await page.keyboard.press('Escape');
  await expect.poll(() => countMarks(page, 'anno-polygon')).toBe(1);
  await chooseTool(page, 'Text');
  await drag(page, [600, 560]);
  await page.keyboard.type('Здесь');
  await page.keyboard.press('Enter');
  await expect.poll(() => countMarks(page, 'anno-text')).toBe(1);

  await chooseTool(page, 'Image');
  for (const spot of [
    [700, 520],
    [900, 520],
  ] as const) {
    // The picture under the pointer may still be loading.
    await expect
      .poll(async () => {
        await drag(page, spot);
        const pins = (await readMarks(page)).filter(({ name }) => name === 'anno-image');
        return pins.map(({ at, size }) => [...at.map((value) => Math.round(value / 4)), ...size]);
      })
      .toEqual([[...spot.map((value) => value / 4), 28, 42]]);
  }

  for (const [index, name] of ['anno-cross', 'anno-line'].entries()) {
    await chooseTool(page, 'Select');
    const { at } = (await readMarks(page)).find((mark) => mark.name === name)!;
    await drag(page, at);
    const { x, y, width, height } = (await deleteButton(page).boundingBox())!;
    expect(Math.abs(x + width / 2 - at[0])).toBeLessThan(5);
    expect(Math.abs(y + height - at[1])).toBeLessThan(60);
    await (index ? page.keyboard.press('Delete') : deleteButton(page).click());
    await expect.poll(() => countMarks(page, name)).toBe(0);
  }
  // Its arrow asks before the marks are lost.
  await rest(page);
  await page.getByRole('dialog').last().getByRole('button', { name: 'Back', exact: true }).click();
  await page.locator('[data-ui-test=cancelButton]').last().click();
  await page.locator('[data-ui-test=resetButton]').waitFor({ state: 'detached' });
  await pressSlidIn(ready(page));
  await pressSave(page);
  await expect
    .poll(async () => (await new Colleague(space, 'clarke').read(REPAIR)).data.place)
    .toMatchObject({
      document: { title: '2 этаж' },
      pin: { name: 'anno-image' },
      shapes: ['box', 'arrow', 'circle', 'pen', 'polygon', 'text'].map(() => expect.anything()),
    });
});

test('a marked place is found again as it was left, and no mark is lost that cannot be drawn', async () => {
  const { page, space } = await openApp({ as: 'orlova', at: AT, width: 1440 });
  const colleague = new Colleague(space, 'clarke');
  const place = (await colleague.read(idOf('Фанкойл 1.01'))).data.place as CafmFormData;
  const pin = { ...place.pin, imageUrl: `${space.url}/storage/missing.png` };
  const broken = { id: 'broken', name: 'anno-line' };
  const stored = { ...place, pin, shapes: [broken, ...place.shapes] };
  await colleague.change('/form-instances', REPAIR, { op: 'add', path: '/data/place', value: stored });
  await openRepair(page);
  const held = await holdBack(page, /cafm-1-ru\/html5\/drawing/);
  await field(page).getByText('1 этаж').click();
  await expect.poll(() => held.count).toBeGreaterThan(0);
  await rest(page);
  await page.keyboard.press('Escape');
  await page.getByRole('toolbar').waitFor({ state: 'detached' });
  held.release();
  await rest(page);
  await field(page).getByText('1 этаж').click();
  await expect.poll(() => countMarks(page)).toBe(1);
  await chooseTool(page, 'Circle');
  await page.getByRole('tooltip', { name: 'Circle' }).waitFor();
  // Begins on the hint.
  await drag(page, [770, 160], [790, 180]);
  await expect.poll(() => countMarks(page)).toBe(2);
  await page.mouse.move(5, 5);
  const picture = await readPicture(page);
  // The marks must not get onto the drawing that somebody else has chosen meanwhile.
  const elsewhere = { document: { id: 'other', title: 'Another floor' } };
  await colleague.change('/form-instances', REPAIR, { path: '/data/place', value: elsewhere });
  await page.locator('[data-ui-test=missingLink]').waitFor({ state: 'attached' });
  await pressSlidIn(ready(page));
  await page.getByRole('dialog').last().getByRole('button', { name: 'OK' }).click();
  await pressSave(page);
  await expect
    .poll(async () => (await colleague.read(REPAIR)).data.place)
    .toEqual({ ...stored, shapes: [...stored.shapes, expect.objectContaining({ name: 'anno-circle' })] });

  // Whoever may not change the place sees the same picture without the tools.
  await new Colleague(space, 'admin').change('/forms', idOf('form repair'), {
    op: 'add',
    path: '/scheme/properties/place/readOnly',
    value: true,
  });
  await page.reload();
  await field(page).getByText('1 этаж').click();
  await expect.poll(() => countMarks(page)).toBe(2);
  await page.mouse.move(5, 5);
  await expect.poll(async () => (await readPicture(page)) === picture).toBe(true);
  await expect.poll(() => page.getByRole('toolbar').count()).toBe(0);
  await page.keyboard.press('Escape');
  await page.locator('#cafm-id').waitFor({ state: 'detached' });
  await rest(page);
  await colleague.change('/form-instances', REPAIR, { path: '/data/place', value: null });
  await field(page).getByRole('button', { name: 'Select' }).waitFor();
});

test('on a narrow screen a finger reaches all tools, and shapes alone get a pin', async () => {
  const { page, space } = await openApp({ as: 'orlova', at: AT, width: 390, touch: true, locale: 'ru' });
  await openRepair(page);
  await chooseFloor(page, '1 этаж', 'Готово');
  const tools = page.getByRole('toolbar').getByRole('button');
  await tools.last().tap();
  await expect.poll(() => tools.last().getAttribute('aria-pressed')).toBe('true');
  await page.touchscreen.tap(150, 400);
  const text = page.getByRole('textbox', { name: 'Текст' });
  await text.fill('Тут');
  await page.keyboard.press('Escape');
  await page.locator('[data-ui-test=cancelButton]').tap();
  await text.press('Enter');
  await expect.poll(() => countMarks(page, 'anno-text')).toBe(1);
  await page.getByRole('toolbar').getByRole('button', { name: 'Многоугольник' }).tap();
  for (const [x, y] of [
    [100, 420],
    [200, 420],
    [150, 470],
  ] as const) {
    await page.touchscreen.tap(x, y);
  }
  // Nobody has ended the polygon.
  await pressSlidIn(ready(page));
  await pressSave(page);
  await expect
    .poll(async () => (await new Colleague(space, 'clarke').read(REPAIR)).data.place)
    .toMatchObject({ pin: { w: 28, h: 42 }, shapes: [{ name: 'anno-text' }, { name: 'anno-polygon' }] });
  await rest(page);

  await field(page).getByRole('button', { name: 'Удалить' }).tap();
  await chooseFloor(page, 'Технический этаж', 'Готово');
  await field(page).getByText('Технический этаж').tap();
  await expect.poll(() => page.getByRole('toolbar').count()).toBe(0);
});

test('a finger draws with every tool that follows it, and sets the pin', async () => {
  const { page } = await openApp({ as: 'orlova', at: AT, width: 390, touch: true, locale: 'ru' });
  await openRepair(page);
  await chooseFloor(page, '1 этаж', 'Готово');
  const tool = (name: string) => page.getByRole('toolbar').getByRole('button', { name, exact: true });
  for (const [index, name] of ['Стрелка', 'Линия', 'Прямоугольник', 'Круг', 'Крест', 'Карандаш'].entries()) {
    await tool(name).tap();
    await expect.poll(() => tool(name).getAttribute('aria-pressed')).toBe('true');
    const [x, y] = [40 + (index % 3) * 110, 380 + Math.floor(index / 3) * 80];
    await dragFinger(page, [x, y], [x + 20, y + 15], [x + 45, y + 20], [x + 60, y + 40]);
    await expect.poll(() => countMarks(page), { message: name }).toBe(index + 1);
  }
  await tool('Изображение').tap();
  await expect
    .poll(async () => {
      await page.touchscreen.tap(200, 600);
      return countMarks(page, 'anno-image');
    })
    .toBe(1);
  await expect.poll(() => countMarks(page)).toBe(7);
});
