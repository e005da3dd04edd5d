import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openApp, Space } from '../steps/journey.ts';
import { waitUntilQuiet } from '../steps/network.ts';
import { openSample, press, said, tap } from '../steps/olderPages.ts';
import { answer } from '../steps/projectPages.ts';

async function openList(sample: string) {
  const app = await openApp({ as: 'admin', at: '#gallery/older-lists', space: new Space({ isBusy: true }) });
  await openSample(app.page, sample);
  await rows(app.page).first().waitFor();
  await waitUntilQuiet(app.page);
  return app;
}

const rows = (page: Page) => page.locator('.def-item');
const idsOf = (page: Page) => rows(page).evaluateAll((all) => all.map((row) => row.getAttribute('data-id')));
const more = (page: Page) => page.getByRole('button', { name: 'Show more...' });

test('rows are ticked by mouse and keyboard, and their ticks follow them through a search', async () => {
  const { page } = await openList('Selection');
  const boxes = page.locator('.list .def-checkbox:not(.disabled) input');
  const ticked = () =>
    page.locator('.def-item:has(input:checked)').evaluateAll((all) => all.map((row) => row.getAttribute('data-id')));
  await tap(boxes.nth(0));
  await boxes.nth(2).focus();
  await press(page, 'Space');
  const chosen = await ticked();
  expect(chosen).toHaveLength(2);

  const title = await page.locator('.def-item:has(input:checked) .def-title-sub-b').last().innerText();
  await page.getByRole('textbox', { name: 'Search' }).fill(title);
  await expect.poll(() => idsOf(page)).toEqual([chosen[1]]);
  await expect.poll(() => ticked()).toEqual([chosen[1]]);
  await tap(page.getByRole('button', { name: 'Clear' }));
  await expect.poll(() => ticked()).toEqual(chosen);
  await tap(page.locator('.btn-erase'));
  await said(page).toBe('Delete: 2');

  await page.getByRole('checkbox', { name: 'Select all' }).focus();
  await press(page, 'Space');
  await expect.poll(() => page.getByRole('checkbox', { name: 'Select all' }).isChecked()).toBe(true);
  await expect.poll(() => ticked()).toHaveLength(await boxes.count());

  await tap(page.getByRole('button', { name: 'Menu' }).first());
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('Enter');
  await said(page).toMatch(/^archive: /);
});

test('a page that fails is told, and comes at the next try', async () => {
  const { page, space } = await openList('Page by page');
  await expect.poll(() => rows(page).count()).toBe(20);
  await space.setFaults({ match: 'GET /nrs/task/find', nth: 1, refuse: 188 });
  await more(page).click();
  await page.getByRole('alert').getByRole('button').click();
  for (const count of [40, 60]) {
    await more(page).click();
    await expect.poll(() => rows(page).count()).toBe(count);
  }
  await expect.poll(async () => new Set(await idsOf(page)).size).toBe(60);
});

test('groups share a selection, and what was searched is found', async () => {
  const { page } = await openList('Groups');
  await tap(page.locator('.group-opened input').first());
  await tap(page.locator('.group-completed input').first());
  await said(page).toBe('PARTIAL 2');

  await openSample(page, 'Found');
  await page.getByRole('textbox', { name: 'Search' }).fill('clarke');
  await expect.poll(() => rows(page).count()).toBe(1);
  await tap(rows(page));
  await said(page).toContain('Clarke');
});

test('comments are written once and deleted after a question; only the first are shown', async () => {
  const { page, space } = await openList('Comments');
  const input = page.getByRole('textbox', { name: 'Write a comment' });
  const texts = () => expect.poll(() => page.locator('.comment-text').allInnerTexts());
  await tap(page.getByRole('button', { name: 'See all comments See more 1 comment' }));
  await said(page).toBe('All comments');
  await expect
    .poll(async () => (await page.locator('.comment-text').allInnerTexts())[3])
    .toBe('Сетку и состав выдадут на складе.\nНакладная у кладовщика.');

  await input.fill('   ');
  await press(page, 'Enter');
  await input.fill('A & B');
  await press(page, 'Enter');
  await expect.poll(() => page.locator('.comment-text').first().innerText()).toBe('A & B');
  await expect.poll(() => space.requests('POST /nrs/comment')).toHaveLength(1);

  const question = answer(page);
  await tap(page.getByRole('button', { name: 'Delete' }).first());
  await tap(page.locator('.btn-delete').first());
  expect(await question).toContain('comment');
  await texts().not.toContain('A & B');
});
