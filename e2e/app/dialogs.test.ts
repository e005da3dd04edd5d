import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openApp, type OpenOptions } from '../steps/journey.ts';

async function openFrame(name: string, options: OpenOptions = {}): Promise<Page> {
  const { page } = await openApp({ at: '#gallery/components', ...options });
  await page.getByRole('button', { name, exact: true }).click();
  await page.getByRole('dialog').waitFor();
  return page;
}

const WINDOW = '.MuiDialog-paper';
const SHEET = '.MuiDrawer-paper';
const TITLE = '.MuiDialogTitle-root';
const SAVE = '[data-ui-test=applyChangeButton]';

type Measures = Record<string, { width?: number; height: number }>;

test.each<[width: number, frames: Record<string, Measures>]>([
  [
    1400,
    {
      UniversalDialog: { [WINDOW]: { width: 600, height: 500 }, [TITLE]: { height: 72 } },
      DefaultDialog: { [WINDOW]: { width: 600, height: 420 } },
      DialogWithTabs: { [WINDOW]: { width: 1000, height: 600 }, [TITLE]: { width: 1000 - 256, height: 72 } },
      DialogWithSaveButton: { [SAVE]: { width: 240, height: 48 } },
    },
  ],
  // This width is neither a tablet's nor a desktop's: dialogs fill the window.
  [1000, { DialogWithTabs: { [WINDOW]: { width: 1000, height: 800 } } }],
  [800, { DialogWithTabs: { [WINDOW]: { width: 800, height: 800 }, [TITLE]: { height: 56 } } }],
  [
    400,
    {
      UniversalDialog: { [SHEET]: { width: 400, height: 800 - 56 } },
      DialogWithSaveButton: { [SAVE]: { width: 400 - 32, height: 48 } },
    },
  ],
])('the frames of dialogs in a window of %i px', async (width, frames) => {
  const { page } = await openApp({ at: '#gallery/components', width });
  for (const [name, measures] of Object.entries(frames)) {
    await page.getByRole('button', { name, exact: true }).click();
    for (const [selector, size] of Object.entries(measures)) {
      await expect.poll(() => page.locator(selector).boundingBox()).toMatchObject(size);
    }
    await page.keyboard.press('Escape');
    await page.getByRole('dialog').waitFor({ state: 'detached' });
  }
});

test.each(['UniversalDialog', 'DialogWithSaveButton'])('Tab stays in an open %s, Escape closes it', async (frame) => {
  const page = await openFrame(frame);
  for (let presses = 0; presses < 12; presses++) {
    await page.keyboard.press(presses < 8 ? 'Tab' : 'Shift+Tab');
    await expect
      .poll(() => page.evaluate(() => Boolean(document.activeElement?.closest('[role=presentation]'))))
      .toBe(true);
  }
  await page.keyboard.press('Escape');
  await page.getByRole('dialog').waitFor({ state: 'detached' });
});

test('a dialog is not pressed by the touch that has opened it', async () => {
  const { page } = await openApp({ at: '#gallery/components', width: 1400, touch: true });
  await page.getByRole('button', { name: 'From an older page' }).tap();
  await page.getByRole('dialog').waitFor();
  await page.waitForTimeout(800);
  await expect.poll(() => page.getByRole('dialog').isVisible()).toBe(true);
  await page.getByRole('button', { name: 'Ready' }).tap();
  await page.getByRole('dialog').waitFor({ state: 'detached' });
});

test('a question is withdrawn when its page is left', async () => {
  const page = await openFrame('ConfirmDialog');
  await page.evaluate(() => (location.hash = '#/login'));
  await page.getByRole('dialog').waitFor({ state: 'detached' });
});
