import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openApp } from '../steps/journey.ts';
import { rest } from '../steps/olderPages.ts';

const GALLERY = { at: '#gallery/components' };

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const focusedText = (page: Page) => () => page.evaluate(() => document.activeElement?.textContent);
const closed = (page: Page) => page.getByRole('dialog').waitFor({ state: 'detached' });

test.each(['popper', 'popover', 'drawer'])(
  "a card's menu as a %s: by keyboard and mouse, never the card",
  async (variant) => {
    const { page } = await openApp(GALLERY);
    const more = page.locator(`[data-card=${variant}] > div > button`);
    await more.focus();
    const scrolled = await page.evaluate(() => scrollY);
    await page.keyboard.press('Enter');
    await expect.poll(focusedText(page)).toBe('Edit');
    await page.keyboard.press('ArrowDown');
    await page.keyboard.press('Enter');
    await closed(page);
    await expect.poll(() => more.evaluate((element) => element === document.activeElement)).toBe(true);
    await expect.poll(() => page.evaluate(() => scrollY)).toBe(scrolled);

    await more.click();
    await rest(page);
    await page.getByRole('menuitem', { name: 'Edit' }).click();
    await closed(page);
    await more.click();
    await page.getByRole('menu').waitFor();
    await page.mouse.click(5, 5);
    await closed(page);
    await expect
      .poll(() => page.locator('[data-ui-test=menuLog]').textContent())
      .toBe(`delete ${variant}, edit ${variant}`);
  },
);

test.each([390, 1400])('without filters there is no document, and the menu says why at %i px', async (width) => {
  const { page } = await openApp({ ...GALLERY, width });
  await button(page, 'Under review').press('Delete');
  await button(page, 'Anna Petrova').locator('svg').click();
  // The menu must not open under the pointer.
  await page.mouse.move(0, 0);
  await button(page, 'MoreActionDialog').press('Enter');
  const row = button(page, 'Generate document');
  await expect.poll(() => row.isDisabled()).toBe(true);
  const reason = page.getByText('you need to set filters');
  await expect.poll(() => reason.count()).toBe(width < 600 ? 1 : 0);
  await row.locator('..').hover();
  await reason.waitFor();
});

test('a command of the second level is found and run by the keyboard alone', async () => {
  const { page } = await openApp(GALLERY);
  const press = async (...keys: string[]) => {
    for (const key of keys) await page.keyboard.press(key);
  };
  const rows = () => page.getByRole('dialog').getByRole('listitem').allTextContents();
  const search = page.getByRole('dialog').getByRole('searchbox');
  await button(page, 'SlidingDialogPanel').press('Enter');
  await search.waitFor();
  await page.keyboard.type('requ');
  await expect.poll(rows).toEqual(['Create request', 'Filter requests']);

  // The disabled one tells why, and does nothing.
  await press('ArrowDown', 'ArrowDown', 'Enter');
  await page.getByRole('tooltip', { name: 'The list is empty' }).waitFor();
  await press('ArrowUp', 'Enter');
  await expect.poll(rows).toEqual(['Reinforcement', 'Waterproofing']);
  await expect.poll(() => search.inputValue()).toBe('');

  await page.keyboard.type('water');
  await press('ArrowDown', 'Enter');
  await expect.poll(rows).toHaveLength(4);
  await expect.poll(() => search.inputValue()).toBe('');

  const openCreation = async () => {
    await page.keyboard.type('create');
    await press('ArrowDown', 'Enter');
    await button(page, 'Back').waitFor();
  };
  await openCreation();
  await page.goBack();
  await expect.poll(rows).toHaveLength(4);
  await openCreation();
  await page.keyboard.type('water');
  await press('ArrowDown', 'ArrowDown', 'Enter');
  await closed(page);
  await expect.poll(() => page.locator('[data-ui-test=commandLog]').textContent()).toBe('Waterproofing');
});

test('a date is picked in the calendar by the keyboard alone', async () => {
  const { page } = await openApp(GALLERY);
  const field = page.getByRole('textbox', { name: 'Inspection date' });
  await field.press('Tab');
  await page.keyboard.press('Enter');
  await expect.poll(focusedText(page)).toBe('12');
  await page.keyboard.press('ArrowDown');
  await expect.poll(focusedText(page)).toBe('19');
  await page.keyboard.press('Enter');
  await closed(page);
  await expect.poll(() => field.inputValue()).toBe('19.03.2026');
});
