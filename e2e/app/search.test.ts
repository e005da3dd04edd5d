/*
 * Checks the search popup on a project's page: long results shown in parts, the typed words marked
 * in the titles, late and refused answers, and use by keyboard alone. The tests open it with
 * openSearch, type into its field and read the titles with `found`. Opening a result must lead to
 * that work's page.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { connect } from '../../local/server/http/connect.ts';
import { projects } from '../../local/server/sample/places.ts';
import { findSerious } from '../steps/findSerious.ts';
import { openApp } from '../steps/journey.ts';
import { press, rest, tap } from '../steps/olderPages.ts';
import { addressOf, notice } from '../steps/projectPages.ts';

const AT = addressOf('project-works', projects.riverside);

const popup = (page: Page) => page.locator('.page-search-popup');
const field = (page: Page) => popup(page).getByRole('textbox');
/**
 * Reads the titles as HTML, so the marks around the matching words are compared too; an ampersand
 * therefore appears in its escaped form.
 */
const found = (page: Page) =>
  expect.poll(() =>
    popup(page)
      .locator('[data-id] .def-title-sub-t')
      .evaluateAll((titles) => titles.map((title) => title.innerHTML)),
  );

/**
 * Waits for the project's own heading, in either of the two projects used here, before tapping
 * search.
 */
async function openSearch(page: Page): Promise<void> {
  await page.getByRole('heading', { name: /Речной|Корпус/ }).waitFor();
  await rest(page);
  await tap(page.locator('.menu-search'));
}

test.each([
  { as: 'orlova', locale: 'en', width: 1440, rest: 'See 22 Structure elements of 30', shown: 'Showing 25' },
  {
    as: 'clarke',
    locale: 'ru',
    phone: true,
    rest: 'Еще 22 элемента из 30',
    shown: 'Найдено 30 элементов. Показано 25.',
  },
] as const)('$as finds a work among many by two words, and opens it', async ({ rest, shown, ...options }) => {
  const { page, space } = await openApp({ ...options, at: AT });
  const admin = await connect(space.url, 'admin');
  // Floors 10 to 39 make 30 matches. The list begins with 3 and grows to 25, hence the 22 in the
  // text that opens the rest.
  for (let floor = 10; floor < 40; floor++) {
    const place = { parentId: projects.sectionA.id, parentType: 'project' };
    await admin.send('POST', '/nrs/project', { name: `Floor ${floor} A & B`, ...place });
  }
  await openSearch(page);
  // Typed without touching the field, so the popup must have put the focus there itself.
  await page.keyboard.type('floor');
  await tap(popup(page).getByText(rest));
  await popup(page).getByText(shown).waitFor();
  await found(page).toHaveLength(25);
  await tap(popup(page).locator('.back-action'));
  await found(page).toHaveLength(3);

  await field(page).fill('& b 37');
  // The words match in any order and letter case, and each is marked by itself. 'Floor' and 'A'
  // were not typed and stay plain.
  await found(page).toEqual(['Floor <b>37</b> A <b>&amp;</b> <b>B</b>']);
  await tap(popup(page).getByRole('link'));
  await page.getByRole('heading', { name: 'Floor 37 A & B' }).waitFor();
  await popup(page).waitFor({ state: 'hidden' });

  await tap(page.locator('.menu-search'));
  // The popup was only hidden after the work was opened, so the former text and results must have
  // been cleared.
  await expect.poll(() => field(page).inputValue()).toBe('');
  await found(page).toEqual([]);
});

test('the results are those of the last text, and stay when the server refuses a search', async () => {
  const { page, space } = await openApp({ as: 'orlova', at: AT });
  await openSearch(page);
  const match = 'GET /nrs/project?*parentPath*';
  // Turns the browser's cache off, which would queue a request behind the same one that is held.
  await page.route('/none', (route) => route.continue());
  await space.clearFaults();
  // Counting the matching requests: 'корпус' is the first and is held, 'паркинг' is answered,
  // 'секция' is the third and is refused, and 'секция б' gets through.
  await space.setFaults({ match, nth: 1, hold: true }, { match, nth: 3, refuse: 129 });
  await field(page).fill('корпус');
  // The first search must have reached the server before the next text is typed; otherwise it
  // might not be sent at all, and the fault would hold the wrong request.
  await expect
    .poll(() => space.requests('GET /nrs/project'))
    .toContainEqual(expect.objectContaining({ query: expect.objectContaining({ parentPath: expect.anything() }) }));
  await field(page).fill('паркинг');
  await found(page).toEqual(['Подземный <b>паркинг</b>']);

  expect(await findSerious(page, '.page-search-popup')).toEqual([]);
  await field(page).fill('секция');
  await notice(page, 'Error on search structure elements').waitFor();
  await found(page).toEqual(['Подземный <b>паркинг</b>']);
  await field(page).fill('секция б');
  await found(page).toEqual(['<b>Секция</b> <b>Б</b>']);
});

test('a foreman finds and opens a work with the keyboard alone', async () => {
  const { page } = await openApp({ as: 'petrov', at: addressOf('project-works', projects.house1) });
  await openSearch(page);
  await press(page, 'Escape');
  await popup(page).waitFor({ state: 'hidden' });
  // Enter opens the popup again because Escape gave the focus back to the search button.
  await press(page, 'Enter');
  await page.keyboard.type('секция б');
  await found(page).toHaveLength(1);
  // With one result left, Tab leads from the field to it and Enter opens it, which is why the
  // count is awaited first.
  for (const key of ['Tab', 'Enter']) await press(page, key);
  await page.getByRole('heading', { name: 'Секция Б' }).waitFor();
});
