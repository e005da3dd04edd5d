import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { findSerious } from './findSerious.ts';
import { openApp } from './journey.ts';

interface Section {
  /** Is there when the section is. */
  mark: string;
  /** Buttons that show another sample in the page. */
  samples?: string;
  /** The names of buttons, and of fields, that open a dialog. */
  buttons?: string[];
  fields?: string[];
  selectors?: string[];
}

const OLDER: Section = { mark: '.older-lists', samples: '.older-lists > nav button' };

/** The sections of the gallery that show components. */
const SECTIONS: Record<string, Section> = {
  components: {
    mark: 'text=Colours and texts',
    buttons: [
      'UniversalDialog',
      'DefaultDialog',
      'DialogWithSplitter',
      'DialogWithSaveButton',
      'DialogWithActions',
      'DialogWithActions, fullScreen',
      'ConfirmDialog, isAlert',
      'MoreActionDialog',
      'SlidingDialogPanel',
      'DashMenu',
      'Choose a date',
      'Select time',
      'Select period',
    ],
    selectors: ['popper', 'popover', 'drawer'].map((variant) => `[data-card=${variant}] > div > button`),
  },
  selections: { mark: 'text=Mailing list', fields: ['Observers', 'Contractor', 'Categories'] },
  blocks: { mark: '.sample-track' },
  'older-lists': OLDER,
  'older-widgets': OLDER,
};

async function findInDialog(page: Page, opener: Locator): Promise<string[]> {
  const dialog = page.getByRole('dialog');
  await opener.click();
  await dialog.waitFor();
  const found = await findSerious(page, '[role=dialog]');
  // Some dialogs close by their buttons only.
  const cancel = dialog.getByRole('button', { name: 'Cancel' });
  await ((await cancel.count()) ? cancel.click() : page.keyboard.press('Escape'));
  await dialog.waitFor({ state: 'detached' });
  return found;
}

test.each(Object.keys(SECTIONS).flatMap((name) => [400, 1400].map((width) => [name, width] as const)))(
  'axe finds nothing serious in the section %s at %i px',
  { timeout: 120_000 },
  async (name, width) => {
    const { mark, samples, buttons = [], fields = [], selectors = [] } = SECTIONS[name]!;
    const { page } = await openApp({ as: 'admin', at: `#gallery/${name}`, width });
    await page.locator(mark).waitFor();
    await page.waitForLoadState('networkidle');
    const found = await findSerious(page, 'html');

    for (const sample of samples ? await page.locator(samples).all() : []) {
      await sample.click();
      found.push(...(await findSerious(page, 'html')));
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
