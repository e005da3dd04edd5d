import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { connect } from '../../local/server/http/connect.ts';
import { openApp, Space } from '../steps/journey.ts';

const AT = '#gallery/selections';

const fieldOf = (page: Page, name: string) => page.getByRole('group', { name });
const rowsOf = (page: Page) => page.getByRole('dialog').getByRole('checkbox');

test('three of 3,000 users are picked by typing and keys alone', async () => {
  const { page } = await openApp({ at: AT });
  const field = fieldOf(page, 'Observers');
  const keys = async (...names: string[]) => {
    for (const name of names) await page.keyboard.press(name);
  };
  const search = async (text: string, found: number) => {
    await keys('Control+A');
    await page.keyboard.type(text);
    await expect.poll(() => rowsOf(page).count()).toBe(found);
    await expect.poll(() => rowsOf(page).filter({ hasText: text }).count()).toBe(found);
  };
  await field.waitFor();
  await keys('Tab', 'Enter');
  await expect.poll(() => rowsOf(page).count()).toBe(20);

  await search('tom zimberg', 1);
  await keys('ArrowDown', 'Space', 'ArrowUp');
  await search('priya kor', 10);
  await keys('ArrowDown', 'Enter', 'ArrowDown', 'ArrowDown', 'Space');
  // One Tab passes all other rows.
  await keys('Tab', 'Enter');

  await page.getByRole('dialog').waitFor({ state: 'detached' });
  const chosen = async () => {
    const texts = await field.getByRole('listitem').allInnerTexts();
    return texts.map((text) => text.split('\n').filter(Boolean)[1]);
  };
  await expect.poll(chosen).toEqual(['Tom Zimberg', 'Priya Korberg', 'Priya Korenko']);
});

test('65 categories come each once, though a page is lost and one is renamed', async () => {
  const space = new Space();
  const admin = await connect(space.url, 'admin');
  const make = async (category: object) => (await admin.send('POST', '/nrs/category', category)).body as { id: string };
  const folder = await make({ name: 'Rooms', isFolder: true, ancestry: '/' });
  const names = Array.from({ length: 65 }, (_, index) => `Room ${index + 101}`);
  const ids: string[] = [];
  for (const name of names) ids.push((await make({ name, isFolder: false, ancestry: `/${folder.id}:CATEGORY` })).id);

  const { page } = await openApp({ as: 'admin', at: AT, space, width: 390 });
  await fieldOf(page, 'Categories').getByRole('button').click();
  await page.getByRole('button', { name: 'Rooms' }).click();
  await expect.poll(() => rowsOf(page).count()).toBe(20);
  await page.getByRole('dialog').hover();
  const scrollUntil = (count: number) =>
    expect
      .poll(async () => {
        await page.mouse.wheel(0, 500);
        return rowsOf(page).count();
      })
      .toBe(count);

  await space.setFaults({ match: 'GET /nrs/category?*offset=20*', drop: true });
  await rowsOf(page).last().scrollIntoViewIfNeeded();
  await page.getByRole('button', { name: 'Show more' }).waitFor();
  await page.getByText(/connection/i).waitFor();
  await expect.poll(() => rowsOf(page).count()).toBe(20);

  await space.clearFaults();
  await rowsOf(page).first().click();
  await scrollUntil(65);
  names[30] += ' north';
  await admin.send('PATCH', '/nrs/category', {
    ids: [ids[30]],
    patch: [{ op: 'replace', path: '/name', value: names[30] }],
  });
  await expect.poll(() => rowsOf(page).allInnerTexts()).toEqual(names);

  await page.getByRole('button', { name: 'Back' }).click();
  await page.getByRole('checkbox', { name: 'Охрана труда' }).click();
  await page.getByRole('button', { name: 'Ready' }).click();
  const chosen = fieldOf(page, 'Categories').getByRole('listitem');
  await expect.poll(async () => (await chosen.allInnerTexts()).toSorted()).toEqual(['Room 101', 'Охрана труда']);
});

test('only those are offered whose roles on the project carry the right', async () => {
  const { page } = await openApp({ as: 'admin', at: AT });
  await fieldOf(page, 'Mailing list').getByRole('button').click();
  // The foreman works on the house without that right; the administrator has it, but no role there.
  await expect.poll(() => rowsOf(page).count()).toBe(2);
  await expect.poll(async () => (await rowsOf(page).allInnerTexts()).toSorted().join()).toMatch(/Clarke.*Орлова/s);
});

test.each([390, 1400])('a long press and a right click open the same menu of a card at %i px', async (width) => {
  const { page } = await openApp({ at: AT, width, touch: true });
  const card = page.getByRole('button', { name: 'A card with a menu' });
  const choose = async (name: string, by: 'click' | 'tap') => {
    await expect.poll(() => page.getByRole('menuitem').allInnerTexts()).toEqual(['Rename', 'Archive']);
    await page.getByRole('menuitem', { name })[by]();
    await page.locator('.MuiModal-root').waitFor({ state: 'detached' });
    await expect.poll(() => page.getByRole('status', { name: 'Card' }).innerText()).toBe(name);
  };
  await card.click({ button: 'right' });
  await choose('Rename', 'click');

  const { x, y } = (await card.boundingBox())!;
  const screen = await page.context().newCDPSession(page);
  await screen.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x: x + 40, y: y + 40 }] });
  await page.getByRole('menu').waitFor();
  await screen.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  await choose('Archive', 'tap');
});
