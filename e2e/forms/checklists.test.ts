import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { findSerious } from '../steps/findSerious.ts';
import { restartOffline, setFlightMode } from '../steps/flightMode.ts';
import { Colleague, type FormName, instanceId } from '../steps/formPages.ts';
import { openApp, Space } from '../steps/journey.ts';
import { goTo } from '../steps/loginPage.ts';
import { holdBack } from '../steps/network.ts';
import { rest } from '../steps/olderPages.ts';
import { notice } from '../steps/projectPages.ts';
import { idOf } from '../../local/server/sample/idOf.ts';

const ROOF = instanceId('safety-walk', 2);
const SAVES = /platform\/form-instances$/;

const listOf = (form: FormName) => `#/checklist-instances/form-id=${idOf(`form ${form}`)}`;
const row = (page: Page, title: string) => page.locator('[data-ui-test=checklist]').filter({ hasText: title });
const answer = (page: Page, point: string, name: string) =>
  page.getByRole('group', { name: point }).getByRole('button', { name, exact: true });
const isPressed = (page: Page, point: string, name: string) =>
  expect.poll(() => answer(page, point, name).getAttribute('aria-pressed'));
/** The page asks no question when it is left. */
const allSaved = (page: Page) =>
  expect.poll(() => page.evaluate(() => dispatchEvent(new Event('beforeunload', { cancelable: true })))).toBe(true);

test('a checklist is created, and each answer in it is saved at once, beside those of a colleague', async () => {
  const { page, space } = await openApp({ as: 'clarke', at: '#/checklist-types', width: 1440 });
  const server = new Colleague(space, 'admin');
  const saves = () => space.requests('PATCH /platform/form-instances');
  await page.getByText('Site safety walk').click();
  await row(page, 'Roof, tower A').waitFor();
  await rest(page);
  expect(await findSerious(page, '.page-checklist-instances')).toEqual([]);

  await page.locator('[data-ui-test=addChecklist]').click();
  const create = page.locator('[data-ui-test=createChecklist]');
  const area = page.getByLabel('Area');
  await area.waitFor();
  await expect.poll(() => create.isDisabled()).toBe(true);
  await area.fill('Floor 5, west wing');
  await space.setFaults({ match: 'POST /platform/form-instances', nth: 1, refuse: 500 });
  await create.click();
  await page.getByRole('alert').first().waitFor();
  await expect.poll(() => area.inputValue()).toBe('Floor 5, west wing');
  await create.click();
  await area.waitFor({ state: 'detached' });
  await expect.poll(() => page.locator('[data-ui-test=checklist]').first().textContent()).toContain('Floor 5');

  // Its copy of the view is written when the checklist opens, which is no reason to save.
  const mirror = { type: 'viewDisplay', viewId: idOf('view permits'), title: 'Permits', fields: ['title'] };
  await server.change('/forms', idOf('form safety-walk'), {
    op: 'add',
    path: '/scheme/properties/permits',
    value: mirror,
  });
  await row(page, 'Roof, tower A').click();
  await area.waitFor();
  await page.getByRole('group', { name: 'Permits' }).locator('[data-ui-test=viewItem]').first().waitFor();
  await rest(page);
  expect(await saves()).toEqual([]);
  await expect.poll(async () => [await area.isDisabled(), await area.inputValue()]).toEqual([true, 'Roof, tower A']);
  expect(await findSerious(page, '[role=dialog]')).toEqual([]);

  const held = await holdBack(page, SAVES);
  await answer(page, 'Walkways', 'Yes').click();
  await expect.poll(() => held.count).toBe(1);
  await answer(page, 'Stairs', 'No').click();
  await answer(page, 'Exits', 'Yes').click();
  await answer(page, 'Stairs', 'No').click();
  await isPressed(page, 'Stairs', 'No').toBe('false');
  // Nothing is asked: the answers go on to the server.
  await page.goBack();
  await area.waitFor({ state: 'detached' });
  await row(page, 'Roof, tower A').click();
  await isPressed(page, 'Exits', 'Yes').toBe('true');
  const question = page.waitForEvent('dialog');
  await page.close({ runBeforeUnload: true });
  await (await question).dismiss();
  held.release();
  const points = async () => (await server.read(ROOF)).data.points;
  await expect.poll(points).toEqual({ 'access.1': 'yes', 'access.3': 'yes', 'fire.2': 'yes', 'fire.3': 'yes' });
  await expect.poll(() => saves()).toHaveLength(2);
  expect((await server.read(ROOF)).data.permits).toContainEqual({ title: expect.any(String) });

  await server.change('/form-instances', ROOF, { op: 'add', path: '/data/points/fire.1', value: 'no' });
  await isPressed(page, 'Extinguishers', 'No').toBe('true');
  await answer(page, 'Openings', 'Yes').click();
  await expect.poll(points).toEqual({ 'access.1': 'yes', 'fire.1': 'no', 'fire.2': 'yes', 'fire.3': 'yes' });

  // The notice of the refused creation may still be there, below the open dialog.
  const alert = page.getByRole('alert', { includeHidden: true });
  await expect.poll(() => alert.count()).toBe(0);
  await space.setFaults({ match: 'PATCH /platform/form-instances', nth: 1, refuse: 500 });
  await answer(page, 'Stairs', 'Yes').click();
  await alert.waitFor();
  await answer(page, 'Openings', 'N/A').click();
  await expect.poll(points).toMatchObject({ 'access.2': 'yes', 'access.3': 'none' });

  await space.setFaults({ match: 'PATCH /platform/form-instances', delay: 300 });
  const remark = 'The handrail at stair B is loose again.';
  await page.getByLabel('To be put right').pressSequentially(remark, { delay: 30 });
  await expect.poll(async () => (await server.read(ROOF)).data.remark).toBe(remark);
  await expect.poll(() => page.getByLabel('To be put right').inputValue()).toBe(remark);
  await allSaved(page);
});

test('a checklist is filled in without a network, outlives a restart, and reaches the server', async () => {
  const { page, space } = await openApp({ as: 'petrov', phone: true, clock: true, locale: 'ru' });
  const offline = await restartOffline(page);

  await goTo(page, listOf('scaffold-check'));
  await row(page, 'Въезд в паркинг').waitFor();
  await rest(page);
  await page.locator('[data-ui-test=addChecklist]').click();
  await page.getByLabel('Леса').fill('Фасад по оси 8');
  await page.locator('[data-ui-test=createChecklist]').click();
  await row(page, 'Фасад по оси 8').click();
  await answer(page, 'Анкеры', 'Да').click();
  await isPressed(page, 'Анкеры', 'Да').toBe('true');
  await allSaved(page);
  await page.locator('[data-ui-test=comeBackButton]').click();

  await page.reload();
  await offline.waitFor();
  await goTo(page, listOf('scaffold-check'));
  await row(page, 'Фасад по оси 8').click();
  await isPressed(page, 'Анкеры', 'Да').toBe('true');
  expect(await findSerious(page, '[role=dialog]')).toEqual([]);

  await setFlightMode(page, false);
  const server = new Colleague(space, 'admin');
  const created = async () => (await space.requests('POST /platform/form-instances'))[0]?.body as { id: string };
  await expect
    .poll(async () => (await page.clock.fastForward(3000), (await created())?.id), { timeout: 60_000 })
    .toBeTruthy();
  const { id } = await created();
  await expect
    .poll(async () => (await page.clock.fastForward(3000), (await server.read(id)).data.points), { timeout: 60_000 })
    .toEqual({ 'anchors.1': 'yes' });

  // While a text is on its way, the news of a colleague's answer does not have it yet.
  const held = await holdBack(page, SAVES);
  const remark = page.getByLabel('Что исправить');
  await remark.fill('Перила ');
  await expect.poll(() => held.count).toBe(1);
  await server.change('/form-instances', id, { path: '/data/points/deck.1', value: 'no' });
  await isPressed(page, 'Щели в настиле', 'Нет').toBe('true');
  await remark.press('End');
  await remark.pressSequentially('закрепить');
  held.release();
  await expect.poll(async () => (await server.read(id)).data.remark).toBe('Перила закрепить');
});

test('a photo in a checklist is stored with its address for others; opened without a connection, it leaves the form on the screen', async () => {
  const space = new Space();
  const server = new Colleague(space, 'admin');
  const photos = { type: 'attachments', title: 'Photos' };
  await server.change('/forms', idOf('form safety-walk'), { path: '/scheme/properties/photos', value: photos });
  const { page } = await openApp({ space, as: 'clarke', at: listOf('safety-walk'), width: 1440 });
  await row(page, 'Roof, tower A').click();
  const photo = { name: 'crack.png', mimeType: 'image/png', buffer: await page.screenshot() };
  const field = page.getByRole('group', { name: 'Photos' });
  await field.locator('input[type=file]').setInputFiles(photo);
  await expect
    .poll(async () => (await server.read(ROOF)).data.photos)
    .toMatchObject([{ name: 'crack.png', url: expect.stringMatching(/./) }]);

  await page.route('**/assets/*.js', (route) => route.abort());
  await field.getByRole('img', { name: 'crack.png' }).click();
  await notice(page, /connection/i).waitFor();
  await field.waitFor();
});
