import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openApp, Space } from './journey.ts';
import { waitUntilQuiet } from './network.ts';
import { openSample, press, said, tap } from './olderPages.ts';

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
  expect(await ticked()).toEqual([chosen[1]]);
  await tap(page.getByRole('button', { name: 'Clear' }));
  expect(await ticked()).toEqual(chosen);
  await tap(page.locator('.btn-erase'));
  await said(page).toBe('Delete: 2');

  await page.getByRole('checkbox', { name: 'Select all' }).focus();
  await press(page, 'Space');
  expect(await page.getByRole('checkbox', { name: 'Select all' }).isChecked()).toBe(true);
  expect(await ticked()).toHaveLength(await boxes.count());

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
  expect(new Set(await idsOf(page)).size).toBe(60);
});

test('tables are sorted one by one; groups share a selection; short lists lead on', async () => {
  const { page } = await openList('Tables');
  const numbers = async () =>
    (await page.locator('section').first().locator('.def-title-sub-b').allInnerTexts()).map((text) =>
      Number(/\d+/.exec(text)),
    );
  const heading = page.getByRole('button', { name: 'Number' }).first();
  await tap(heading);
  const rising = await numbers();
  expect(rising).toEqual(rising.toSorted((a, b) => a - b));
  await press(page, 'Enter');
  expect(Math.min(...(await numbers()))).toBeGreaterThan(Math.max(...rising));
  await tap(page.getByRole('button', { name: 'One more table' }));
  expect(await page.locator('section h2').allInnerTexts()).toEqual(['Open', 'Complete', 'Verified']);

  await openSample(page, 'Groups');
  await tap(page.locator('.group-opened input').first());
  await tap(page.locator('.group-completed input').first());
  await said(page).toBe('PARTIAL 2');

  await openSample(page, 'First five');
  await tap(page.getByRole('button', { name: 'See more 22 issues' }));
  await said(page).toBe('All issues');

  await openSample(page, 'Found');
  await page.getByRole('textbox', { name: 'Search' }).fill('clarke');
  await expect.poll(() => rows(page).count()).toBe(1);
  await tap(rows(page));
  await said(page).toContain('Clarke');
});
