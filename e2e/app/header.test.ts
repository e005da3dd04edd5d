import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { connect } from '../../local/server/http/connect.ts';
import { idOf } from '../../local/server/sample/idOf.ts';
import { openApp, Space } from '../steps/journey.ts';
import { rest } from '../steps/olderPages.ts';
import { goTo } from '../steps/loginPage.ts';

const titleOf = (page: Page) => () => page.locator('.n-title').allTextContents();
const menuOf = (page: Page) => page.getByRole('dialog', { name: 'Menu' });
const menuButtonOf = (page: Page) => page.locator('[data-ui-test=headerMenu]');

async function arriveAt(page: Page, title: string): Promise<void> {
  await expect.poll(titleOf(page)).toEqual([title]);
  await rest(page);
}

test.each([
  { width: 390, touch: true, bar: 50, sheet: 390 - 56 },
  { width: 1440, touch: false, bar: 75, sheet: 250 },
])('the side menu leads to the settings, and the header back, at $width px', async ({ width, touch, bar, sheet }) => {
  const { page } = await openApp({ as: 'clarke', width, touch });
  const press = touch ? 'tap' : 'click';
  const menu = menuOf(page);
  await arriveAt(page, 'Projects');
  await expect
    .poll(() => page.locator('[data-ui-test=header]').boundingBox())
    .toEqual({ x: 0, y: 0, width, height: bar });
  await expect.poll(() => menuButtonOf(page).boundingBox()).toMatchObject({ width: 44, height: 44 });

  await menuButtonOf(page)[press]();
  await expect.poll(() => menu.boundingBox()).toMatchObject({ x: 0, width: sheet });
  await expect.poll(() => menu.locator('[aria-current=page]').allTextContents()).toEqual(['Projects']);
  await menu.getByText('clarke@inspect.example').waitFor();
  await menu.getByRole('button', { name: 'Settings' })[press]();
  await menu.waitFor({ state: 'detached' });
  await arriveAt(page, 'Settings');

  await page.locator('[data-ui-test=headerBack]')[press]();
  await arriveAt(page, 'Projects');
});

test('the star marks the open project as a favourite, for good', async () => {
  const { page } = await openApp({ as: 'clarke' });
  const star = (pressed: boolean) => page.getByRole('button', { name: 'Favourite', pressed });
  await arriveAt(page, 'Projects');
  await page.getByText('North Quay Business Centre').click();
  await arriveAt(page, 'North Quay Business Centre');
  await star(false).click();
  await star(true).waitFor();

  await page.reload();
  await star(true).waitFor();
  await rest(page);
  await star(true).click();
  await star(false).waitFor();
});

test('the side menu is worked by the keyboard, and closes with its page', async () => {
  const { page } = await openApp({ as: 'clarke' });
  const menu = menuOf(page);
  await arriveAt(page, 'Projects');
  await menuButtonOf(page).press('Enter');
  await menu.getByText('clarke@inspect.example').waitFor();
  await page.keyboard.press('Escape');
  await menu.waitFor({ state: 'detached' });

  // The focus is back on the button.
  await rest(page);
  await page.keyboard.press('Enter');
  await menu.getByRole('button', { name: 'Settings' }).press('Enter');
  await arriveAt(page, 'Settings');

  await menuButtonOf(page).press('Enter');
  await menu.waitFor();
  await page.goBack();
  await menu.waitFor({ state: 'detached' });
});

test("the organisation's own views come in their order, follow the server's events and lead to their page", async () => {
  const { page, space } = await openApp({ as: 'admin' });
  const admin = await connect(space.url, 'admin');
  const add = async (name: string, order: number, icon: string) =>
    (await admin.send('POST', '/platform/menu-items', { name, order, icon, viewId: idOf('view permits') })).body;
  const others = ['Оборудование', 'Заявки на ремонт'];
  const views = () => menuOf(page).getByRole('list').first().getByRole('button').allTextContents();
  await arriveAt(page, 'Projects');
  await menuButtonOf(page).click();
  await expect.poll(views).toEqual(['Замечания', 'Permits to work', ...others]);

  await add('Overdue', 2, 'Deadline');
  const incoming = (await add('Incoming', 1, 'no such icon')) as { id: string };
  await expect.poll(views).toEqual(['Замечания', 'Incoming', 'Permits to work', 'Overdue', ...others]);
  await admin.send('DELETE', '/platform/menu-items', [incoming.id]);
  await expect.poll(views).toEqual(['Замечания', 'Permits to work', 'Overdue', ...others]);

  await menuOf(page).getByRole('button', { name: 'Overdue' }).click();
  await page.getByRole('heading', { name: 'Permits to work' }).waitFor();
});

test('the older side menu opens by the address, and closes by a tap beside it or on a row', async () => {
  const at = '#/dashboard-projects/dash-menu=projects';
  const { page } = await openApp({ as: 'clarke', at });
  const menu = page.locator('.page-dash-menu');
  await expect.poll(() => menu.locator('.active').allTextContents()).toEqual(['Projects']);
  await rest(page);
  await page.mouse.click(900, 30);
  await menu.waitFor({ state: 'detached' });
  expect(new URL(page.url()).hash).toBe('#/dashboard-projects');

  await goTo(page, at);
  await rest(page);
  await menu.getByRole('button', { name: 'Settings' }).click();
  await arriveAt(page, 'Settings');
  await expect.poll(() => menu.count()).toBe(0);
});

test('while the projects cannot be loaded a page says so, and its button brings them', async () => {
  const space = new Space();
  await space.setFaults({ match: '*/manifest/', status: 500 });
  const { page } = await openApp({ space, as: 'clarke' });
  await arriveAt(page, 'Error loading projects');

  await space.clearFaults();
  await page.getByRole('button', { name: 'Check connection' }).click();
  await arriveAt(page, 'Projects');
});
