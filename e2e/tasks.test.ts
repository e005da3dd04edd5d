import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openApp, Space } from './journey.ts';
import { row } from './plainRows.ts';

const AT = '#gallery/tasks';
const CRACK = 'Трещина в штукатурке у лифтового холла';
const EDITED = 'Трещина до пола';

const button = (page: Page, title: string, name: string) => row(page, title).getByRole('button', { name });

test('what one user does with tasks, another sees without a reload', async () => {
  const { page, space } = await openApp({ as: 'orlova', at: AT });
  const { page: other } = await openApp({ as: 'clarke', at: AT, space });
  await row(other, CRACK).waitFor();
  const expectInBoth = async (count: number) => {
    for (const window of [page, other]) await expect.poll(() => row(window, EDITED).count()).toBe(count);
  };

  await row(page, CRACK).getByLabel('Title').fill(EDITED);
  await button(page, CRACK, 'Save').click();
  await row(other, EDITED).waitFor();

  // Taken off the plan, it moves from the sheet to the project.
  await button(page, EDITED, 'Take off the plan').click();
  for (const window of [page, other]) await button(window, EDITED, 'Take off the plan').waitFor({ state: 'detached' });
  const [patch] = (await space.requests('PATCH /nrs/task')).slice(-1);
  expect(patch!.body).toMatchObject({
    patch: expect.arrayContaining([{ op: 'replace', path: '/points', value: null }]),
  });

  await button(page, EDITED, 'Clone').click();
  await expectInBoth(2);

  await row(page, EDITED).first().getByLabel('State').selectOption('completed');
  await expectInBoth(1);
  await button(page, EDITED, 'Archive').click();
  await expectInBoth(0);
  await other.getByRole('button', { name: 'Completed' }).click();
  await row(other, EDITED).waitFor();
});

test('what a user may not do is refused with a notice, and nothing changes', async () => {
  const { page, space } = await openApp({ as: 'petrov', at: AT });
  const { page: other } = await openApp({ as: 'orlova', at: AT, space });
  const state = row(page, CRACK).getByLabel('State');
  await state.selectOption('verified');
  await page.getByText("You don't have access").waitFor();
  await expect.poll(() => state.inputValue()).toBe('opened');
  await button(page, CRACK, 'Archive').click();
  await page.getByText('Error on archive issue').waitFor();
  await row(page, CRACK).getByLabel('File').setInputFiles('package.json');
  await page.getByText('Files cannot be uploaded at the moment').waitFor();
  await row(other, CRACK).waitFor();
});

test('among thousands of tasks the author and a word lead to the wanted ones', async () => {
  const { page } = await openApp({ as: 'admin', at: AT, space: new Space({ isBusy: true }) });
  const rows = page.getByRole('region', { name: 'Issues' }).getByRole('listitem');
  await expect.poll(() => rows.count()).toBe(50);
  await page.getByLabel("Author's organisation").selectOption('North Quay Electrical');
  await page.getByLabel('Search').fill('fire door');
  const titles = () => rows.evaluateAll((items) => items.map((item) => item.getAttribute('aria-label')));
  await expect
    .poll(async () => new Set((await titles()).map((title) => title!.split(',')[0])))
    .toEqual(new Set(['Fire door does not close by itself']));
});

test('all that belongs to tasks can be read', async () => {
  const { page } = await openApp({ as: 'admin', at: '#gallery/entities' });
  const examples = {
    Categories: 'Монолитные работы',
    Issues: CRACK,
    Files: 'Холл-1.png',
    Norms: 'Ровность стяжки',
    'Documents of norms': 'Отделочные работы. Правила приёмки',
    Contracts: 'Монолитные и отделочные работы, корпус 1',
  };
  for (const [kind, name] of Object.entries(examples)) {
    await page.getByRole('button', { name: kind, exact: true }).click();
    await page.locator(`input[value="${name}"]`).waitFor();
  }
});
