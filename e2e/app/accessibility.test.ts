import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { projects } from '../../local/server/sample/places.ts';
import { findHardToHit } from '../steps/findHardToHit.ts';
import { findSerious } from '../steps/findSerious.ts';
import { openApp } from '../steps/journey.ts';
import { goTo } from '../steps/loginPage.ts';
import { waitUntilQuiet } from '../steps/network.ts';
import { press, rest, tap } from '../steps/olderPages.ts';
import { pageAddresses } from '../steps/pageAddresses.ts';
import { awaitSheet, choose, drag } from '../steps/planEditor.ts';
import { addressOf } from '../steps/projectPages.ts';

interface Section {
  /** An element that is there once the section is drawn. */
  mark: string;
  /** Buttons that show another sample in the page. */
  samples?: string;
  /** The names of buttons, and of fields, that open a dialog. */
  buttons?: (string | RegExp)[];
  fields?: RegExp[];
  selectors?: string[];
}

const OLDER: Section = { mark: '.older-lists', samples: '.older-lists > nav button' };

/** The sections of the gallery that show components. */
const SECTIONS: Record<string, Section> = {
  components: {
    mark: '[data-card=popper]',
    buttons: [
      'UniversalDialog',
      'DefaultDialog',
      'DialogWithSplitter',
      'DialogWithSaveButton',
      'DialogWithActions',
      'DialogWithActions, fullScreen',
      'ContextDialog',
      'ConfirmDialog, isAlert',
      'MoreActionDialog',
      'SlidingDialogPanel',
      'DashMenu',
      /Choose a date|Выб.* дату/,
      /Select time|Выб.* время/,
      /Select period|Выб.* период/,
    ],
    selectors: ['popper', 'popover', 'drawer'].map((variant) => `[data-card=${variant}] > div > button`),
  },
  selections: {
    mark: 'text=/Mailing list|Рассылка/',
    fields: [/Observers|Наблюдатели/, /Contractor|Исполнитель/, /Categories|Категории/],
  },
  blocks: { mark: '.sample-track' },
  'older-lists': OLDER,
  'older-widgets': OLDER,
};

/** Russian, whose words are the longer ones, where there is least room. */
const SCREENS = [
  [400, 'ru'],
  [800, 'en'],
  [1400, 'en'],
] as const;

const findFaults = async (page: Page, within: string) => [
  ...(await findSerious(page, within)),
  ...(await findHardToHit(page, within)),
];

/** Lists the icons that would vanish in Windows' high contrast. They are backgrounds, which it paints like the page. */
async function findVanished(page: Page): Promise<string[]> {
  await page.emulateMedia({ forcedColors: 'active' });
  const found = await page.evaluate(() => {
    const ink = getComputedStyle(document.body).color;
    const vanishes = (element: Element) => {
      const { content, maskImage, backgroundColor } = getComputedStyle(element, '::before');
      return content !== 'none' && maskImage !== 'none' && backgroundColor !== ink;
    };
    return [...document.querySelectorAll('body *')].filter(vanishes).map(({ outerHTML }) => `vanishes: ${outerHTML}`);
  });
  await page.emulateMedia({ forcedColors: null });
  return found;
}

async function findInDialog(page: Page, opener: Locator): Promise<string[]> {
  const dialog = page.getByRole('dialog');
  await opener.click();
  await dialog.waitFor();
  const found = await findFaults(page, '[role=dialog]');
  // Some dialogs close by their buttons only.
  const cancel = dialog.getByRole('button', { name: /Cancel|Отмен/ });
  await ((await cancel.count()) ? cancel.click() : page.keyboard.press('Escape'));
  await dialog.waitFor({ state: 'detached' });
  return found;
}

test.each(Object.keys(SECTIONS).flatMap((name) => SCREENS.map((screen) => [name, ...screen] as const)))(
  'the section %s at %i px in %s: axe finds nothing serious, a finger hits every control',
  async (name, width, locale) => {
    const { mark, samples, buttons = [], fields = [], selectors = [] } = SECTIONS[name]!;
    const { page } = await openApp({ as: 'admin', at: `#gallery/${name}`, width, locale });
    await page.locator(mark).waitFor();
    await waitUntilQuiet(page);
    const found = await findFaults(page, 'html');

    for (const sample of samples ? await page.locator(samples).all() : []) {
      await sample.click();
      found.push(...(await findFaults(page, 'html')));
    }
    for (const opener of [
      ...buttons.map((button) => page.getByRole('button', { name: button, exact: true }).first()),
      ...fields.map((field) => page.getByRole('group', { name: field }).getByRole('button').first()),
      ...selectors.map((selector) => page.locator(selector)),
    ]) {
      found.push(...(await findInDialog(page, opener)));
    }
    expect([...new Set(found)]).toEqual([]);
  },
);

test.each(SCREENS)('the list of tasks and its filters at %i px in %s', async (width, locale) => {
  const { page } = await openApp({ as: 'admin', at: addressOf('project-remarks', projects.house1), width, locale });
  await page.locator('.task-card').first().waitFor();
  await waitUntilQuiet(page);
  const found = [...(await findFaults(page, 'html')), ...(await findVanished(page))];
  for (const opener of ['.task-menu button', '.select-sort-type .button-with-icon']) {
    await tap(page.locator(opener).first());
    found.push(...(await findSerious(page, 'html')));
    await press(page, 'Escape');
  }
  await tap(page.locator('.filter-add'));
  found.push(...(await findFaults(page, '.page-filter-popup')));
  expect([...new Set(found)]).toEqual([]);
});

// The narrowest screen is a desktop at a zoom of 400 %.
test.each([
  [320, 'ru'],
  [800, 'en'],
  [1400, 'en'],
] as const)('the plan editor, its popups and the marks on a photo at %i px in %s', async (width, locale) => {
  const { page } = await openApp({ as: 'admin', at: pageAddresses.editor, width, locale });
  await awaitSheet(page);
  const found = [
    ...(await findSerious(page, 'html')),
    ...(await findHardToHit(page, '.edit-toolbox')),
    ...(await findVanished(page)),
  ];
  const group = page.locator('.tool-group-anno > [role=button]');
  await group.press('Enter');
  await page.locator('[data-toolname="anno-box"]').press('Enter');
  await expect.poll(() => group.evaluate((button) => button === document.activeElement)).toBe(true);
  const options = page.locator('.page-plan-options');
  await tap(page.locator('.tq-options'));
  found.push(...(await findFaults(page, '.page-plan-options')));
  await tap(options.locator('.tr-button').first());
  found.push(...(await findFaults(page, '.page-plan-options')));
  for (const _ of ['units', 'options']) await press(page, 'Escape');
  await options.waitFor({ state: 'hidden' });
  await choose(page, 'tasks', 'simple-task');
  await drag(page, [1400, 950], [1420, 970]);
  found.push(...(await findFaults(page, '.page-task-create-popup')));

  // As after a reload: the photo lies over the task.
  await goTo(page, pageAddresses['show-task-attach-preview']);
  await page.locator('.btn-edit-attachment').waitFor();
  await rest(page);
  await tap(page.locator('.btn-edit-attachment'));
  await page.locator('#hand.active').waitFor();
  found.push(...(await findFaults(page, '.page-attachment-preview')));
  await tap(page.locator('.btn-close-attachment'));
  await page.locator('#task-state-radio-buttons').waitFor();
  expect([...new Set(found)]).toEqual([]);
});

test('axe finds nothing serious on the first page of the gallery', async () => {
  const { page } = await openApp({ as: 'admin', at: '#gallery' });
  await page.locator('.gallery > footer').waitFor();
  await waitUntilQuiet(page);
  expect(await findSerious(page, 'html')).toEqual([]);
});

test.each(SCREENS)(
  'axe finds nothing serious in the task dialog and the quick creation, %i px %s',
  async (width, locale) => {
    const { page } = await openApp({ as: 'admin', at: addressOf('project-remarks', projects.sectionA), width, locale });
    await page.getByText('Трещина в штукатурке у лифтового холла').click();
    await page.locator('#task-state-radio-buttons').waitFor();
    const found = await findFaults(page, '[role=dialog]');
    await page.keyboard.press('Escape');
    await page.locator('#task-state-radio-buttons').waitFor({ state: 'detached' });
    found.push(...(await findInDialog(page, page.locator('.big-blue-btn').last())));
    expect(found).toEqual([]);
  },
);
