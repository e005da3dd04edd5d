/*
 * Works the older widgets in their gallery through a browser: filters, drop-down lists, tabs,
 * fields, date and time pickers and member lists. Each test opens its own app with openWidgets,
 * finds controls by role and accessible name, and reads the outcome through `said`, the chips or
 * the page itself. The checks after an action poll, because the page may answer later than the tap
 * or key press returns. Within a test the order counts, since later steps build on the choice,
 * focus or history left by earlier ones.
 */
import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { findSerious } from '../steps/findSerious.ts';
import { openApp, type OpenOptions } from '../steps/journey.ts';
import { openSample, press, rest, said, tap } from '../steps/olderPages.ts';

/**
 * The caller's options are spread last, so they can replace the user and the address as well as
 * add a width or touch. The sample is already open when the app is returned.
 */
const openWidgets = async (sample: string, options: OpenOptions = {}) => {
  const app = await openApp({ as: 'admin', at: '#gallery/older-widgets', ...options });
  await openSample(app.page, sample);
  return app;
};

/**
 * `exact` keeps '9' from matching the 19th or 29th and 'Apply' from matching a longer label.
 * Playwright ignores it for a regular expression, which has to set its own bounds.
 */
const button = (page: Page | Locator, name: string | RegExp) => page.getByRole('button', { name, exact: true });
/**
 * Without `exact`, a string matches any part of the label, so 'Author' still finds its row if the
 * label carries more text.
 */
const tick = (page: Page, name: string | RegExp) => page.getByRole('checkbox', { name });
/**
 * Returns a poll that still lacks its matcher, so nothing is checked until the caller adds one and
 * awaits it. A chip's label and value are read as two lines, as in 'Format\nPhotos'.
 */
const chips = (page: Page) => expect.poll(() => page.locator('.filter-label-container').allInnerTexts());
const hasFocus = (target: Locator) => expect.poll(() => target.evaluate((node) => node === document.activeElement));

test('filters are chosen level by level on a phone, count only when applied, and leave by their chips', async () => {
  const { page } = await openWidgets('Filters', { width: 390, touch: true });
  await chips(page).toEqual(['Format\nPhotos']);
  await tap(button(page, 'Add filter'));
  await tap(button(page, 'People'));
  await tap(button(page, 'Author'));
  // The anchor and the word boundary matter: as a plain string, 'Me' would match James too, since
  // such names are compared by part and without regard to case.
  await tap(tick(page, /^Me\b/));
  await tap(button(page, 'Select'));
  // A choice marks the levels above it: Select ticks Author in the People pane, and after Back,
  // People is ticked in the first pane.
  await expect.poll(() => tick(page, 'Author').isChecked()).toBe(true);
  await tap(button(page, 'Back'));
  await expect.poll(() => tick(page, 'People').isChecked()).toBe(true);
  await tap(tick(page, 'Format'));
  await tap(button(page, 'Apply'));
  await said(page).toBe('user');
  // Format was unticked before Apply, so its chip is gone. The pattern asks for some value after
  // the line break without fixing which user it names.
  await chips(page).toEqual([expect.stringMatching(/^Author\n\S/)]);

  await tap(button(page, 'Add filter'));
  await tap(tick(page, 'Important'));
  await tap(button(page, 'Close'));
  // Waiting for the popup to go comes first; otherwise the count of one could be read before a
  // chip for Important had the chance to appear.
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await chips(page).toHaveLength(1);

  await tap(button(page, 'Remove'));
  await chips(page).toEqual([]);
  await said(page).toBe('');
});

test('the keyboard alone works the filters, stays in their popup and returns to where it came from', async () => {
  const { page } = await openWidgets('Filters');
  await button(page, 'Add filter').focus();
  await press(page, 'Enter');
  await tick(page, 'Important').waitFor();
  // The check follows each press and not just the last, so focus that strayed into the lists
  // behind the popup and later came back would still fail.
  for (let presses = 0; presses < 20; presses++) {
    await page.keyboard.press('Tab');
    await expect.poll(() => page.locator('.older-lists :focus').count()).toBe(0);
  }
  await tick(page, 'Important').focus();
  await press(page, 'Space');
  await expect.poll(() => tick(page, 'Important').isChecked()).toBe(true);
  // Ticking may redraw the row, and the keyboard user must not lose their place when it does.
  await hasFocus(tick(page, 'Important')).toBe(true);
  await button(page, 'Apply').focus();
  await press(page, 'Enter');
  await said(page).toBe('format important');
  await hasFocus(button(page, 'Add filter')).toBe(true);

  // No focus call here: Enter reopens the filters because closing them gave the focus back to Add
  // filter.
  await press(page, 'Enter');
  await tick(page, 'Important').waitFor();
  // The pair of presses has to close the popup and still leave the gallery's section in the
  // address, so a surplus Escape must not step back out of it.
  await page.keyboard.press('Escape');
  await page.keyboard.press('Escape');
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  expect(page.url()).toMatch(/section=older-widgets$/);
});

test('a drop-down list keeps its choice over a restart; tabs and fields answer', async () => {
  const { page } = await openWidgets('Controls');
  await button(page, 'Newest first').focus();
  await press(page, 'Enter');
  await page.keyboard.press('ArrowDown');
  await press(page, 'Enter');
  await said(page).toBe('By due date');
  // The button is named after the current choice, so it has to be looked up by its new name. The
  // tap after the reload rests on the same fact: it finds the button only if the choice was kept.
  await hasFocus(button(page, 'By due date')).toBe(true);
  await page.reload();
  await openSample(page, 'Controls');
  await tap(button(page, 'By due date'));
  await tap(button(page, 'By assignee').last());
  // The first list closes when another button is tapped. That button is locked, so it opens none.
  await expect.poll(() => page.getByRole('option').count()).toBe(0);

  await tap(page.getByRole('tab', { name: 'Failed' }));
  await expect.poll(() => page.locator('.sample-panes').innerText()).toBe('Loading has failed');
  await tap(button(page, 'Create'));
  await said(page).toBe('Created');
  // The blanks around the word are dropped before the text is reported, while 'A & B' below must
  // come back unescaped.
  await page.getByRole('textbox', { name: 'Search' }).fill(' roof ');
  await said(page).toBe('roof');
  await page.locator('.sample-field input').fill('A & B');
  await tap(button(page, 'Save'));
  await said(page).toBe('A & B');
  await page
    .getByLabel('Upload a photo')
    .setInputFiles({ name: 'a.pdf', mimeType: 'application/pdf', buffer: Buffer.of(1) });
  await said(page).toBe('wrong type');
});

test("a day is picked within its bounds, which do not outlive the browser's own step back", async () => {
  const { page } = await openWidgets('Dates', { width: 390 });
  const picker = page.locator('.page-select-date');
  await tap(button(page, 'Due date'));
  await button(picker, '14').hover();
  // The 9th lies before the bound of 10 May, so the tap is forced to reach a day that may not
  // count as enabled. It must explain itself with an alert, which the 25th then clears.
  await tap(button(picker, '9'), { force: true });
  await expect.poll(() => page.getByRole('alert').innerText()).toBe('The work begins on 10 May');
  await tap(button(picker, '25'));
  await expect.poll(() => picker.locator('.select-date-error').innerText()).toBe('');
  await tap(button(page, 'Apply'));
  // A due date runs to the end of its day, 23:59, while the start date further down begins at
  // 0:00.
  await said(page).toBe('25.05.2027 23:59');

  await tap(button(page, 'Due date'));
  await tap(button(picker, '20'));
  await page.goBack();
  // The step back drops the 20th, which was tapped but not applied. What is reported is the 14th,
  // not the 25th applied in the earlier round.
  await said(page).toBe('14.05.2027 23:59');
  await tap(button(page, 'Start date'));
  await button(page, 'Apply').waitFor();
  // Apply is awaited first, so a count of zero means that this picker has no Clear, not that it is
  // still being drawn.
  await expect.poll(() => button(page, 'Clear').count()).toBe(0);
  await tap(button(page, 'Apply'));
  // 3 May lies before the due date's bound of 10 May. That Apply accepts it shows that the bound
  // left with the other picker.
  await said(page).toBe('03.05.2027 0:00');

  await tap(button(page, 'Due date'));
  await tap(button(page, 'Clear'));
  await said(page).toBe('Not set');
});

test('a time and a day of the week are picked, or left as they were', async () => {
  const { page } = await openWidgets('Dates');
  await tap(button(page, 'Time'));
  await tap(button(page.locator('.page-select-time .kdp-hours-container'), '23'));
  await tap(button(page, 'Apply'));
  // Just the hour was tapped, so the day and the 37 minutes are those the picker already held.
  await said(page).toBe('14.05.2027 23:37');
  // Both rounds tap Sunday, which is day 0. Cancel goes first, while the day is still 1, so a
  // Cancel that kept the choice would show up as 'Day 0'.
  for (const [leave, day] of [
    ['Cancel', 1],
    ['Apply', 0],
  ] as const) {
    await tap(button(page, 'Day of the week'));
    await tap(page.getByRole('option', { name: 'Sunday' }));
    await tap(button(page, leave));
    await said(page).toBe(`Day ${day}`);
  }
});

test('every pane and picker is fit for a finger and a screen reader', async () => {
  const { page } = await openWidgets('Filters', { width: 360 });
  const found: string[] = [];
  // Gathers findings instead of failing at once, so the single assertion at the end lists those of
  // every pane. A button is reported when its shorter side is under 44 pixels, so one of 60 by 40
  // counts. Pages made inert behind a popup are left out.
  const check = async () => {
    const small = await page
      .locator('.kv-page:not([inert]) button:visible')
      .evaluateAll((buttons: HTMLElement[]) =>
        buttons
          .filter(({ offsetWidth, offsetHeight }) => Math.min(offsetWidth, offsetHeight) < 44)
          .map(({ outerHTML }) => outerHTML),
      );
    found.push(...small, ...(await findSerious(page, 'html')));
  };
  // Ends on the pane it started from, which lets the loops below go straight on to the next
  // opener.
  const visit = async (opener: string | RegExp, leave: string) => {
    await tap(button(page, opener));
    await check();
    await tap(button(page, leave));
  };

  await check();
  await tap(button(page, 'Add filter'));
  await check();
  for (const pane of ['Category', 'Project', 'Report type', /^Format/]) await visit(pane, 'Back');
  await tap(button(page, 'People'));
  for (const pane of ['Author', 'Organisation']) await visit(pane, 'Back');
  await tap(button(page, 'Close'));
  await openSample(page, 'Controls');
  await visit('Newest first', 'Newest first');
  await openSample(page, 'Dates');
  for (const picker of ['Due date', 'Time', 'Day of the week']) await visit(picker, 'Cancel');
  // The same button can be found on several visits; the set reports it once.
  expect([...new Set(found)]).toEqual([]);
});

test('one member of a project is chosen with a tap, several stay ticked while the list is searched', async () => {
  const { page } = await openWidgets('Dates', { width: 390, touch: true });
  const picker = page.locator('.page-select-user:visible');
  await tap(button(page, 'Member'));
  await tick(page, /Clarke/).waitFor();
  await rest(page);
  expect(await findSerious(page, '.page-select-user')).toEqual([]);
  // Nobody else may be given a task there.
  await expect.poll(() => picker.getByRole('checkbox').count()).toBe(2);
  await tap(tick(page, /Clarke/));
  await said(page).toBe('James Clarke');

  await tap(button(page, 'Members'));
  await tap(tick(page, /Clarke/));
  // The search hides Clarke's ticked row. That his name is still in the final text shows that
  // ticks outlast the filter.
  await picker.getByRole('textbox').fill('орл');
  await expect.poll(() => picker.getByRole('checkbox').count()).toBe(1);
  await tap(tick(page, /Орлова/));
  await tap(button(picker, 'Back'));
  // Either order of the two names will do.
  await said(page).toMatch(/James Clarke.*Марина Орлова|Марина Орлова.*James Clarke/);
});
