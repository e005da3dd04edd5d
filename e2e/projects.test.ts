/*
 * Checks the gallery's order of projects, its search and its change of language in one visit.
 */
import { expect, test } from 'vitest';
import { openApp } from './journey.ts';

test('projects stand in natural order, are found by any form of a word, and follow the language', async () => {
  const { page } = await openApp({ as: 'admin', locale: 'ru', at: '#/gallery' });
  const projects = page.getByRole('region', { name: 'Объекты' }).getByRole('listitem');
  // The full count is awaited first, because the texts below are read once and could otherwise
  // come from a half-filled list.
  await expect.poll(() => projects.count()).toBe(36);
  expect((await projects.allTextContents()).slice(0, 3)).toEqual([
    'North Quay Business Centre',
    'Tower A',
    'Floors 1–10',
  ]);

  // The query is in the instrumental plural while the titles are in the nominative singular, so a
  // plain comparison of letters would find nothing.
  await page.getByRole('searchbox', { name: 'Поиск' }).fill('секциями');
  await expect.poll(() => projects.allTextContents()).toEqual(['Секция А', 'Секция Б']);

  await page.getByRole('button', { name: 'EN' }).click();
  await page.getByRole('searchbox', { name: 'Search' }).fill('crane');
  await page.getByText('No results found').waitFor();
});
