import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { idOf } from '../../local/server/sample/idOf.ts';
import { projects } from '../../local/server/sample/places.ts';
import { openApp } from '../steps/journey.ts';
import { goTo, hashOf } from '../steps/loginPage.ts';
import { rest, tap } from '../steps/olderPages.ts';
import { addressOf } from '../steps/projectPages.ts';

const TASKS = addressOf('project-remarks', projects.house1);
const SEEN = { isOpenOnboardingSchedule: 'false' };

const gone = (target: Locator) => target.waitFor({ state: 'detached' });

async function openTasks(): Promise<Page> {
  const { page } = await openApp({ as: 'orlova', at: addressOf('project-works', projects.house1), phone: true });
  await rest(page);
  await goTo(page, TASKS);
  await page.getByText('Трещина в штукатурке').waitFor();
  await rest(page);
  return page;
}

/** Drags down with one finger, quickly enough to swipe a sheet away. */
async function drag(page: Page, from: Locator): Promise<void> {
  const { x, y } = (await from.boundingBox())!;
  const finger = await page.context().newCDPSession(page);
  for (let step = 0; step <= 8; step++) {
    const touchPoints = [{ x: x + 20, y: y + 3 + step * 50 }];
    await finger.send('Input.dispatchTouchEvent', { type: step ? 'touchMove' : 'touchStart', touchPoints });
  }
  await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
}

test('a step back closes what stands on top, and nothing under it', async () => {
  const page = await openTasks();
  const dialogs = page.getByRole('dialog');
  await tap(page.locator('[data-ui-test=headerMenu]:visible').first());
  await dialogs.waitFor();
  await page.goBack();
  await gone(dialogs);

  const orders = page.getByRole('listbox');
  await tap(page.locator('.select-button:visible').first());
  await orders.waitFor();
  await page.goBack();
  await orders.waitFor({ state: 'hidden' });

  // From the values of a filter back to the list of filters.
  const filters = page.locator('.page-filter-popup');
  await tap(page.locator('.filter-add:visible'));
  for (const leave of [() => page.goBack(), () => page.keyboard.press('Escape')]) {
    await tap(filters.getByRole('button', { name: 'Responsible' }));
    await filters.getByRole('button', { name: 'Back' }).waitFor();
    await leave();
    await filters.getByRole('button', { name: 'Responsible' }).waitFor();
    await rest(page);
  }
  await page.goBack();
  await filters.waitFor({ state: 'hidden' });
  await rest(page);
  expect(await hashOf(page)).toBe(TASKS);

  await page.getByText('Трещина в штукатурке').first().click();
  await dialogs.waitFor();
  await rest(page);
  await tap(page.locator('[data-ui-test=tabsMenuButton]'));
  await page.getByRole('menu').waitFor();
  await page.goBack();
  await gone(page.getByRole('menu'));
  await dialogs.waitFor();
  await page.goBack();
  await gone(dialogs);
  expect(await hashOf(page)).toBe(TASKS);

  await page.getByText('Трещина в штукатурке').first().click();
  await dialogs.waitFor();
  // A link to the open task leads to the page of its own.
  await goTo(page, `#/edit-task/task-id=${idOf('task 0')}`);
  await rest(page);
  await page.goBack();
  await gone(dialogs);
  expect(await hashOf(page)).toBe(TASKS);
  await page.goBack();
  await expect.poll(() => hashOf(page)).toContain('project-works');

  await goTo(page, '#/dashboard-projects');
  await rest(page);
  await tap(page.locator('.page-dashboard-projects .project-row').first().getByRole('button', { name: 'Menu' }));
  await page.getByRole('menu').waitFor();
  await page.goBack();
  await gone(page.getByRole('menu'));
  expect(await hashOf(page)).toBe('#/dashboard-projects');

  // A photo that its own button has closed stays closed.
  await goTo(page, addressOf('project-attachments', projects.sectionA));
  await tap(page.locator('.is-attach .attachment-name', { hasText: 'png' }).first());
  await tap(page.locator('.btn-close-attachment'));
  await rest(page);
  await page.goBack();
  await expect.poll(() => hashOf(page)).toBe('#/dashboard-projects');
});

test('a new task is not lost by a step back, a swipe or a tap beside it', async () => {
  const page = await openTasks();
  const sheet = page.getByRole('dialog', { name: 'New issue' });
  const name = page.getByRole('textbox', { name: 'Name', exact: true });
  const discard = page.locator('[data-ui-test=resetButton]');
  const keep = page.locator('[data-ui-test=cancelButton]').last();
  await tap(page.locator('.big-blue-btn').last());
  await name.fill('Typed');
  const place = await sheet.boundingBox();

  await sheet.getByRole('button', { name: /date/i }).first().click();
  const calendar = page.getByRole('dialog', { name: 'Choose a date' });
  await calendar.waitFor();
  await rest(page);
  await page.goBack();
  await gone(calendar);

  await drag(page, name);
  await rest(page);
  expect(await discard.count()).toBe(0);
  const decline = async () => {
    await keep.waitFor();
    // The app ignores a tap that comes too soon after the last one.
    await rest(page);
    await tap(keep);
    await gone(discard);
  };
  await drag(page, sheet.getByRole('heading'));
  await decline();
  await expect.poll(() => sheet.boundingBox()).toEqual(place);
  await page.touchscreen.tap(200, 20);
  await decline();
  await page.goBack();
  await discard.waitFor();
  await rest(page);
  // A step back on the question withdraws it.
  await page.goBack();
  await gone(discard);
  expect(await name.inputValue()).toBe('Typed');
  await page.goBack();
  await discard.click();
  await gone(name);
  expect(await hashOf(page)).toBe(TASKS);
});

test('an edited request asks at a step back, and stays with its changes until the user gives them up', async () => {
  const { page } = await openApp({ as: 'petrov', at: '#/checkboard-list', width: 1440, plain: SEEN });
  await rest(page);
  await goTo(page, '#/schedule');
  const byStatus = page.locator('[data-ui-test=filterByStatus]');
  await page.locator('[data-ui-test=filterButton]').click();
  await byStatus.click();
  await gone(byStatus);
  // From the values of a filter back to the list of filters.
  await page.goBack();
  await byStatus.waitFor();
  await page.goBack();
  await gone(byStatus);

  await page.locator('[data-ui-test=inspectionRequest]').filter({ hasText: 'Анкеровка выпусков колонн' }).click();
  const details = page.getByLabel('Подробности', { exact: false });
  await page.getByRole('dialog').getByRole('combobox').first().click();
  await page.getByRole('listbox').waitFor();
  await page.goBack();
  await gone(page.getByRole('listbox'));
  await details.fill('edited');
  await expect.poll(() => page.url()).toContain('scheduleId=');
  await page.goBack();
  const discard = page.locator('[data-ui-test=resetButton]');
  await discard.waitFor();
  expect(page.url()).toContain('scheduleId=');
  await page.goBack();
  await gone(discard);
  expect(await details.inputValue()).toBe('edited');
  await page.goBack();
  await discard.click();
  await gone(details);
  expect(page.url()).toMatch(/#\/schedule$/);
  await page.goBack();
  await expect.poll(() => page.url()).toContain('checkboard-list');
});
