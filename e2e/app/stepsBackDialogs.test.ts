import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { idOf } from '../../local/server/sample/idOf.ts';
import { projects } from '../../local/server/sample/places.ts';
import { openApp } from '../steps/journey.ts';
import { goTo, hashOf } from '../steps/loginPage.ts';
import { holdBack } from '../steps/network.ts';
import { rest, tap } from '../steps/olderPages.ts';
import { addressOf, answer } from '../steps/projectPages.ts';

interface Row {
  at: string;
  /** What opens the dialog, one tap after another. */
  open: readonly string[];
  /** What opens something over it. */
  over?: readonly string[];
  /** Where the user enters something that he would not want to lose. */
  field?: string;
  on?: 'phone' | 'browser';
}

const ui = (name: string) => `[data-ui-test=${name}]`;
const formAt = (form: string) => `#/formInstance-instances/form-id=${idOf(`form ${form}`)}`;
const viewAt = (view: string) => `#/view/view-id=${idOf(`view ${view}`)}`;
const TASKS = addressOf('project-remarks', projects.house1);
const WORKS = addressOf('project-works', projects.riverside);
const CHECKLISTS = `#/checklist-instances/form-id=${idOf('form safety-walk')}`;
const BOARD = `#/checkboard/checkboard-id=${idOf('checkboard Tower A: façade by elevation')}`;
const CELL = '.page-checkboard :is([aria-label*=Panels], [role=button]:has-text("Panels"))';
const TEXT = '[role=dialog] :is(input[type=text], textarea):not([disabled], [readonly], [aria-hidden])';
const PICK_DATE = '[role=dialog] button[aria-label*="date"]';
const PICK_PEOPLE = '[role=dialog] [role=group] button';

const ROWS: readonly Row[] = [
  { at: TASKS, open: ['.big-blue-btn'], over: [PICK_DATE], field: TEXT },
  { at: TASKS, open: ['text=Трещина в штукатурке'], over: [PICK_DATE, 'button:has-text("Select categories")'] },
  { at: WORKS, open: ['.add-new-project'], field: '.new-name-edit-field' },
  { at: WORKS, open: ['.work-menu button', 'text="Move"'] },
  { at: addressOf('project-analytics', projects.riverside), open: ['.menu-analytic-dashboard'] },
  { at: formAt('permit-to-work'), open: [ui('addFormInstance')], field: TEXT },
  { at: formAt('question'), open: [ui('formInstance')], over: ['text="View feed"'], field: TEXT },
  { at: formAt('model-defect'), open: [ui('formInstance')], over: ['text="Select object on BIM-model"'] },
  { at: CHECKLISTS, open: [ui('addChecklist')], field: TEXT },
  { at: CHECKLISTS, open: [ui('checklist')] },
  { at: BOARD, open: [CELL], over: [ui('statusField')], field: 'textarea:not([aria-hidden])' },
  { at: BOARD, open: [ui('checkboardRow')], on: 'phone' },
  { at: viewAt('remarks'), open: [ui('filterButton')], on: 'browser' },
  { at: viewAt('remarks'), open: [ui('moreButton')], on: 'browser' },
  { at: viewAt('repairs'), open: [ui('viewItem')], over: [PICK_PEOPLE], field: TEXT, on: 'browser' },
  { at: '#/schedule', open: [ui('createScheduleButton')], field: TEXT },
  { at: '#/schedule', open: [ui('inspectionRequest')], over: [PICK_PEOPLE], field: TEXT },
  { at: '#/schedule', open: [ui('searchButton')] },
  { at: '#/schedule', open: [ui('moreButton')] },
  { at: '#/report-list', open: ['.report-row [aria-haspopup]'] },
  { at: '#/report-list', open: ['button:text-is("Filters"), [aria-label=Filters]'], on: 'phone' },
  { at: '#/gallery/section=inspection-calendar', open: ['text=Earthing of the roof'], over: [ui('addReviewerButton')] },
];

const find = (page: Page, selector: string): Locator => page.locator(selector).filter({ visible: true }).first();
/** How many dialogs, menus and lists stand over the page. */
const layers = (page: Page) =>
  page.locator('[role=dialog], [role=menu], [role=listbox]').filter({ visible: true }).count();
const discard = (page: Page) => page.locator(ui('resetButton'));

/** `goBack` would wait for a page to load. */
const stepBack = (page: Page) => page.evaluate(() => history.back());

/** Goes to the page, and opens something there. */
async function openAt(page: Page, at: string, ...taps: readonly string[]): Promise<void> {
  await goTo(page, at);
  await find(page, taps[0]!).waitFor();
  await rest(page);
  await openLayer(page, ...taps);
}

async function openLayer(page: Page, ...taps: readonly string[]): Promise<void> {
  const before = await layers(page);
  for (const selector of taps) await tap(find(page, selector));
  await expect.poll(() => layers(page)).toBeGreaterThan(before);
}

async function stepBackTo(page: Page, count: number): Promise<void> {
  await stepBack(page);
  await expect.poll(() => layers(page)).toBe(count);
}

async function tryAll(device: 'phone' | 'browser'): Promise<void> {
  const isPhone = device === 'phone';
  const plain = { isOpenOnboardingSchedule: 'false' };
  const { page } = await openApp({ as: 'admin', at: '#/favorite', width: 1440, phone: isPhone, plain });
  await rest(page);
  for (const { at, open, over = [], field, on = device } of ROWS) {
    if (on !== device) continue;
    await openAt(page, at, ...open);
    const [opened, address] = [await layers(page), await hashOf(page)];
    for (const selector of over) {
      await openLayer(page, selector);
      await stepBackTo(page, opened);
    }
    if (field) {
      await find(page, field).fill('Typed');
      await stepBack(page);
      await discard(page).waitFor();
      await stepBackTo(page, opened);
      expect(await find(page, field).inputValue()).toBe('Typed');
      expect(await hashOf(page)).toBe(address);
      const arrow = page.getByRole('dialog').getByRole('button', { name: 'Back', exact: true });
      await ((await arrow.count()) ? tap(arrow) : stepBack(page));
      await discard(page).click();
      await expect.poll(() => layers(page)).toBe(0);
    } else await stepBackTo(page, 0);
    expect(await hashOf(page)).toBe(at);
  }

  // A phone stores the new checklist itself, and waits for nobody.
  if (!isPhone) {
    await openAt(page, CHECKLISTS, ui('addChecklist'));
    await find(page, TEXT).fill('Typed');
    const creation = await holdBack(page, /platform\/form-instances$/);
    await page.locator(ui('createChecklist')).click();
    await expect.poll(() => creation.count).toBe(1);
    await stepBack(page);
    await rest(page);
    expect([await discard(page).count(), await layers(page)]).toEqual([0, 1]);
    creation.release();
    await expect.poll(() => layers(page)).toBe(0);
  }

  const form = formAt('question');
  await openAt(page, form, ui('formInstance'));
  await find(page, TEXT).fill('Typed');
  await page.evaluate(async () => {
    const begun = new Promise((resolve) => addEventListener('popstate', resolve, { once: true }));
    history.back();
    history.back();
    await begun;
  });
  await expect.poll(() => hashOf(page)).toBe(form);
  await rest(page);
  expect(await find(page, TEXT).inputValue()).toBe('Typed');
  // The second step may have withdrawn the question of the first.
  if (await discard(page).count()) await stepBackTo(page, 1);

  // A link from outside.
  await goTo(page, '#/app-settings');
  await discard(page).waitFor();
  await page.locator(ui('cancelButton')).last().click();
  await expect.poll(() => layers(page)).toBe(1);
  await expect.poll(() => hashOf(page)).toBe('#/app-settings');
  expect(await find(page, TEXT).inputValue()).toBe('Typed');
  await rest(page);
  if (!isPhone) void answer(page);
  // The dialog covers the button.
  for (const type of ['mousedown', 'mouseup']) await page.locator('.do-logout').dispatchEvent(type);
  if (isPhone) await page.locator('dialog button').first().click();
  await page.locator('.page-login').waitFor();
  await rest(page);
  expect(await layers(page)).toBe(0);
}

// The phone and the browser run side by side, since each waits for pictures and answers most of the time.
test('each dialog and what stands over it, on the phone and in the browser', async () => {
  await Promise.all([tryAll('phone'), tryAll('browser')]);
});
