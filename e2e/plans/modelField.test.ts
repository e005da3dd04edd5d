import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { idOf } from '../../local/server/sample/idOf.ts';
import { findSerious } from '../steps/findSerious.ts';
import { awaitSync, setFlightMode } from '../steps/flightMode.ts';
import { Colleague, pressSave, row, saveButton } from '../steps/formPages.ts';
import { openApp, type Space } from '../steps/journey.ts';
import { holdBack } from '../steps/network.ts';
import { goTo } from '../steps/loginPage.ts';
import { rest } from '../steps/olderPages.ts';

const AT = `#/formInstance-instances/form-id=${idOf('form model-defect')}`;
const DEFECT = 'Трещина в плите перекрытия';

const SCREENS = [
  {
    screen: { locale: 'ru', width: 390, touch: true },
    model: 'Корпус 1. Каркас.ifc',
    picked: ['Плита перекрытия, 3 этаж', 'Плита перекрытия, 1 этаж'],
    renewals: 0,
  },
  {
    screen: { locale: 'en', width: 1440 },
    model: 'Boiler room, building 2.rvt',
    picked: ['Boiler 2', 'Boiler 1'],
    renewals: 1,
  },
] as const;

const chooseButton = (page: Page) =>
  page.getByRole('button', { name: /Выбрать объект на BIM-модели|Select object on BIM-model/ });
const viewer = (page: Page) => page.locator('[role=dialog]:has(#selectObjectButton)');
const canvas = (page: Page) => viewer(page).locator('canvas');
const read = (page: Page, what: 'camera' | 'highlighted') => canvas(page).getAttribute(`data-${what}`);

async function openModel(page: Page, name: string): Promise<void> {
  await chooseButton(page).click();
  await page.getByRole('searchbox').fill(name.slice(0, 6).toUpperCase());
  await expect.poll(() => page.getByText(/\.(ifc|rvt|dwg)$/).count()).toBe(1);
  await page.getByText(name).click();
}

async function closeModel(page: Page): Promise<void> {
  await viewer(page).locator('[data-ui-test=closeButton]').click();
  await viewer(page).waitFor({ state: 'detached' });
}

async function press(page: Page): Promise<void> {
  await viewer(page).locator('#selectObjectButton').click();
  await viewer(page).locator('[aria-pressed=true]').waitFor();
}

/** Where an object lies, as the picture's own search finds it. */
async function placeOf(page: Page, name: string): Promise<[x: number, y: number]> {
  const place = JSON.parse((await canvas(page).getAttribute('data-places'))!)[name] as [number, number];
  const { x, y } = (await canvas(page).boundingBox())!;
  return [x + place[0], y + place[1]];
}

async function pick(page: Page, name: string): Promise<void> {
  await press(page);
  await page.mouse.click(...(await placeOf(page, name)));
  await viewer(page).locator('[aria-pressed=false]').waitFor();
}

const setPlace = (space: Space, value: string) =>
  new Colleague(space, 'clarke').change('/form-instances', idOf('instance model-defect'), {
    path: '/data/where',
    op: 'add',
    value,
  });

test.each(SCREENS)(
  'objects picked in $model stay with the form, and so does the view',
  async ({ screen, model, picked, renewals }) => {
    const { page, space } = await openApp({ as: 'orlova', at: AT, ...screen });
    // An object of a model that is gone does not pass to the next one.
    await setPlace(space, '{"forgeObjects":[{"id":1,"name":"Gone"}],"documentId":"gone"}');
    await row(page, DEFECT).click();
    await page.getByText('1. Gone').waitFor();
    await openModel(page, model);
    await expect.poll(() => canvas(page).getAttribute('data-places')).toContain(picked[0]);
    await rest(page);
    await pick(page, picked[0]);

    // Turning the model is no pick, though the first object is selected.
    await press(page);
    const [x, y] = await placeOf(page, picked[0]);
    await page.mouse.move(x, y);
    await page.mouse.down();
    await page.mouse.move(x + 40, y, { steps: 4 });
    await page.mouse.up();
    await page.mouse.click(...(await placeOf(page, picked[1])));
    await expect.poll(() => read(page, 'highlighted')).toBe(picked.join(';'));
    const camera = await read(page, 'camera');
    expect(await findSerious(page, '[role=dialog]:has(canvas)')).toEqual([]);
    await closeModel(page);
    await page.getByText(`2. ${picked[1]}`).waitFor();
    await pressSave(page);
    // The first one is the colleague's.
    await expect.poll(() => space.requests('PATCH /platform/form-instances')).toHaveLength(2);

    await page.reload();
    await row(page, DEFECT).click();
    await page.getByRole('button', { name: model }).click();
    await expect.poll(() => read(page, 'camera')).toBe(camera);
    await expect.poll(() => read(page, 'highlighted')).toBe('');
    await press(page);
    await expect.poll(() => read(page, 'highlighted')).toBe(picked.join(';'));
    // Each page that was loaded has its own copy of the token.
    await expect.poll(() => space.requests('GET /platform/forge-documents/getToken')).toHaveLength(2 * renewals);
    await closeModel(page);
  },
);

test('the field waits for a connection, forgets a model without objects, and is no hindrance', async () => {
  const { page, space } = await openApp({ as: 'orlova', at: AT });
  await row(page, DEFECT).click();
  await page.route(/\/models\//, (route) => route.abort(), { times: 1 });
  await openModel(page, 'Фасад А–В.dwg');
  const again = page.getByRole('button', { name: 'Try again' });
  await again.waitFor();
  const models = await holdBack(page, /\/models\//);
  await again.click();
  await expect.poll(() => models.count).toBe(1);
  await closeModel(page);
  models.release();
  await chooseButton(page).waitFor();
  await expect.poll(() => page.locator('canvas').count()).toBe(0);

  await page.context().setOffline(true);
  await page.getByText('is not available offline').waitFor();
  await expect.poll(() => chooseButton(page).isDisabled()).toBe(true);
  await page.context().setOffline(false);
  await expect.poll(() => chooseButton(page).isDisabled()).toBe(false);

  await setPlace(space, '{"documentId":');
  await page.reload();
  await row(page, DEFECT).click();
  await chooseButton(page).waitFor();

  await page.reload();
  await row(page, DEFECT).waitFor();
  await page.evaluate(() => Reflect.deleteProperty(globalThis, 'Autodesk'));
  await row(page, DEFECT).click();
  await page.getByRole('textbox').waitFor();
  await rest(page);
  await expect.poll(() => chooseButton(page).count()).toBe(0);
});

test('on a phone, the picked objects can be read without a network', async () => {
  const { page } = await openApp({ as: 'orlova', phone: true, locale: 'ru' });
  await awaitSync(page);
  await goTo(page, AT);
  await row(page, DEFECT).click();
  const [{ model, picked }] = SCREENS;
  await openModel(page, model);
  await expect.poll(() => canvas(page).getAttribute('data-places')).toContain(picked[0]);
  await rest(page);
  await pick(page, picked[0]);
  await closeModel(page);
  await page.getByText(`1. ${picked[0]}`).waitFor();
  await pressSave(page);
  await saveButton(page).waitFor({ state: 'detached' });

  await setFlightMode(page, true);
  await page.reload();
  await page.getByRole('status').filter({ hasText: 'Нет подключения' }).waitFor();
  await goTo(page, AT);
  await row(page, DEFECT).click();
  await page.getByText(`1. ${picked[0]}`).waitFor();
  await expect.poll(() => chooseButton(page).isDisabled()).toBe(true);
});
