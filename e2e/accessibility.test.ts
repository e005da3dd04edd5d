import axe from 'axe-core';
import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openApp } from './journey.ts';

interface Section {
  /** Is there when the section is. */
  mark: string;
  /** Buttons that show another sample in the page. */
  samples?: string;
  /** The names of buttons, and of fields, that open a dialog. */
  buttons?: string[];
  fields?: string[];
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
    ],
  },
  selections: { mark: 'text=Mailing list', fields: ['Observers', 'Contractor', 'Categories'] },
  blocks: { mark: '.sample-track' },
  'older-lists': OLDER,
  'older-widgets': OLDER,
};

/** What fades in has a false contrast until it is there. */
const isAtRest = () =>
  !document.querySelector('[role=dialog] [aria-busy=true]') &&
  document
    .getAnimations()
    .every(({ playState, effect }) => playState !== 'running' || effect?.getTiming().iterations === Infinity);

async function findSerious(page: Page, within: string): Promise<string[]> {
  await page.waitForFunction(isAtRest);
  const { violations } = await page.evaluate(
    (selector) => (globalThis as unknown as { axe: typeof axe }).axe.run(selector, { resultTypes: ['violations'] }),
    within,
  );
  return violations
    .filter(({ impact }) => impact === 'serious' || impact === 'critical')
    .flatMap(({ id, nodes }) => nodes.map(({ html, failureSummary }) => `${id}: ${html} ${failureSummary}`));
}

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
    const { mark, samples, buttons = [], fields = [] } = SECTIONS[name]!;
    const { page } = await openApp({ as: 'admin', at: `#gallery/${name}`, width });
    await page.locator(mark).waitFor();
    await page.waitForLoadState('networkidle');
    await page.evaluate(axe.source);
    const found = await findSerious(page, 'html');

    for (const sample of samples ? await page.locator(samples).all() : []) {
      await sample.click();
      found.push(...(await findSerious(page, 'html')));
    }
    for (const opener of [
      ...buttons.map((button) => page.getByRole('button', { name: button, exact: true })),
      ...fields.map((field) => page.getByRole('group', { name: field }).getByRole('button').first()),
    ]) {
      found.push(...(await findInDialog(page, opener)));
    }
    expect([...new Set(found)]).toEqual([]);
  },
);
