import { expect, test } from 'vitest';
import { projects } from '../local/server/sample/places.ts';
import { openApp } from './steps/journey.ts';
import { rest, tap } from './steps/olderPages.ts';
import { addressOf } from './steps/projectPages.ts';

const SEEN = { isOpenOnboardingSchedule: 'false' };

test('back closes the task and the new-task sheet, and the list stays', async () => {
  const { page } = await openApp({ as: 'orlova', at: addressOf('project-works', projects.house1), phone: true });
  await rest(page);
  await page.evaluate(
    (a) => {
      location.hash = a;
    },
    addressOf('project-remarks', projects.house1),
  );
  await page.locator('.page-project-remarks').waitFor();
  await rest(page);
  await page.getByText('Трещина в штукатурке').first().click();
  await page.getByRole('dialog').waitFor();
  await page.goBack();
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  expect(page.url()).toContain('project-remarks');
  await rest(page);
  await tap(page.locator('.big-blue-btn').last());
  await page.getByRole('textbox', { name: 'Name', exact: true }).fill('x');
  await page.goBack();
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  expect(page.url()).toContain('project-remarks');
  await page.goBack();
  await expect.poll(() => page.url()).toContain('project-works');
});

test('an edited request asks on back, back withdraws the question, and the edit stays', async () => {
  const { page } = await openApp({ as: 'petrov', at: '#/checkboard-list', width: 1440, plain: SEEN });
  await rest(page);
  await page.evaluate(() => {
    location.hash = '/schedule';
  });
  await page.locator('[data-ui-test=inspectionRequest]').filter({ hasText: 'Анкеровка выпусков колонн' }).click();
  const details = page.getByLabel('Подробности', { exact: false });
  await details.fill('edited');
  await expect.poll(() => page.url()).toContain('scheduleId=');
  await page.goBack();
  const discard = page.locator('[data-ui-test=resetButton]');
  await discard.waitFor();
  expect(page.url()).toContain('scheduleId=');
  await page.goBack();
  await discard.waitFor({ state: 'detached' });
  expect(await details.inputValue()).toBe('edited');
  await page.goBack();
  await discard.click();
  await details.waitFor({ state: 'detached' });
  expect(page.url()).toMatch(/#\/schedule$/);
  await page.goBack();
  await expect.poll(() => page.url()).toContain('checkboard-list');
});

test('back closes what stands on top, and nothing under it', async () => {
  const { page } = await openApp({ as: 'orlova', at: addressOf('project-works', projects.house1), phone: true });
  await rest(page);
  await page.evaluate(
    (a) => {
      location.hash = a;
    },
    addressOf('project-remarks', projects.house1),
  );
  await page.locator('.page-project-remarks').waitFor();
  await rest(page);
  const dialogs = page.getByRole('dialog');
  await tap(page.locator('[data-ui-test=headerMenu]:visible').first());
  await dialogs.waitFor();
  await page.goBack();
  await dialogs.waitFor({ state: 'detached' });
  await rest(page);
  await tap(page.locator('.big-blue-btn').last());
  const name = page.getByRole('textbox', { name: 'Name', exact: true });
  await name.fill('typed');
  await dialogs
    .getByRole('button', { name: /date|calendar/i })
    .first()
    .click();
  const calendar = page.getByRole('dialog', { name: 'Choose a date' });
  await calendar.waitFor();
  await rest(page);
  await page.goBack();
  await calendar.waitFor({ state: 'detached' });
  expect(await name.inputValue()).toBe('typed');
  await page.goBack();
  await name.waitFor({ state: 'detached' });
  await rest(page);
  await page.getByText('Трещина в штукатурке').first().click();
  await dialogs.waitFor();
  await rest(page);
  await tap(page.locator('[data-ui-test=tabsMenuButton]'));
  await page.getByRole('menu').waitFor();
  await page.goBack();
  await page.getByRole('menu').waitFor({ state: 'detached' });
  expect(await dialogs.count()).toBe(1);
  expect(page.url()).toContain('project-remarks');
});
