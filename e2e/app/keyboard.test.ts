import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openApp } from '../steps/journey.ts';
import { accountOf } from '../steps/loginPage.ts';
import { rest } from '../steps/olderPages.ts';

/** More than any page has before the control that a step looks for. */
const MOST_STOPS = 60;

const isFocused = (element: Element) => element === document.activeElement;
const expectFocus = (target: Locator) => expect.poll(() => target.evaluate(isFocused)).toBe(true);

/** Walks to a control as somebody does who has no mouse, and presses a key there. */
async function press(page: Page, target: Locator, key = 'Enter', step = 'Tab'): Promise<void> {
  await target.waitFor();
  await rest(page);
  // Finds it once: to look for a name after each step takes long.
  const element = (await target.elementHandle())!;
  for (let stops = 0; stops < MOST_STOPS && !(await element.evaluate(isFocused)); stops++) {
    await page.keyboard.press(step);
  }
  await expectFocus(target);
  await page.keyboard.press(key);
}

test('the main road by keyboard alone: the focus never gets lost', async () => {
  const { page } = await openApp();
  const heading = (name: string | RegExp) => page.getByRole('heading', { level: 1, name });
  const button = (name: string | RegExp) => page.getByRole('button', { name });
  const openFromMenu = async (name: string) => {
    await press(page, button('Menu').first(), 'Enter', 'Shift+Tab');
    await press(page, button(name));
    await expectFocus(heading(name));
  };

  const account = accountOf('clarke');
  await page.locator('#email').waitFor();
  await page.keyboard.press('Tab');
  await page.keyboard.type(account.email);
  await page.keyboard.press('Tab');
  await page.keyboard.type(account.password);
  await page.keyboard.press('Enter');
  await expectFocus(heading('Projects'));

  await press(page, page.getByRole('link', { name: /Речной/ }));
  await expectFocus(heading(/Речной/));
  await press(page, button('Issues'));
  await expectFocus(heading(/Речной/));

  const task = button(/Трещина в штукатурке/);
  await press(page, task);
  const dialog = page.getByRole('dialog');
  await expectFocus(dialog);
  await press(page, dialog.getByRole('tab', { name: 'Main' }), 'ArrowDown');
  await press(page, dialog.getByRole('tab', { name: 'Comments' }), 'Enter', 'ArrowDown');
  const comment = dialog.getByPlaceholder('Write a comment');
  await press(page, comment, 'a');
  await press(page, dialog.getByRole('button', { name: 'Send' }));
  await expectFocus(comment);
  await page.keyboard.press('Escape');
  await expectFocus(task);

  await openFromMenu('Forms');
  await press(page, button('Permit to work'));
  await expectFocus(heading('Permit to work'));
  const permit = button(/Glazing of the east/);
  await press(page, permit);
  await expectFocus(dialog);
  await press(page, dialog.getByLabel('Work to be done'), 'End');
  await page.keyboard.type(' wall');
  await press(page, dialog.getByRole('button', { name: 'Save changes' }));
  await dialog.locator('.floating-save').waitFor({ state: 'detached' });
  await expectFocus(dialog.getByLabel('Remarks'));
  await page.keyboard.press('Escape');
  await expectFocus(permit);

  await openFromMenu('Checklists');
  await press(page, button('Site safety walk'));
  await expectFocus(heading('Site safety walk'));
  const checklist = button(/Roof, tower A/);
  await press(page, checklist);
  const answer = dialog.getByRole('button', { name: 'Yes' }).first();
  await press(page, answer);
  await expect.poll(() => answer.getAttribute('aria-pressed')).toBe('true');
  await expectFocus(answer);
  await page.keyboard.press('Escape');
  await expectFocus(checklist);

  await openFromMenu('Settings');
  const email = page.getByRole('switch', { name: 'Email' });
  await press(page, email, 'Space');
  await expectFocus(email);
  await press(page, page.getByRole('radio', { name: 'English' }), 'ArrowUp');
  await expectFocus(heading('Настройки'));
});
