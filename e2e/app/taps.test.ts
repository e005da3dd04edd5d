import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { projects } from '../../local/server/sample/places.ts';
import { openApp } from '../steps/journey.ts';
import { pause } from '../steps/network.ts';
import { BETWEEN_TAPS_MS } from '../steps/olderPages.ts';
import { addressOf } from '../steps/projectPages.ts';

const LONG_MS = 800;

/** These journeys test the guards themselves, so their pauses are real. */
const rest = (page: Page) => pause(page, BETWEEN_TAPS_MS);
const said = (page: Page) => expect.poll(() => page.locator('.sample-said').textContent());
const rows = (page: Page) => page.locator('.category');

async function middleOf(target: Locator): Promise<{ x: number; y: number }> {
  const { x, y, width, height } = (await target.boundingBox())!;
  return { x: x + width / 2, y: y + height / 2 };
}

/** Lays a finger on the screen, moves it and lifts it, with all that the browser makes of it. */
async function touch(page: Page, target: Locator, { heldMs = 20, byX = 0 } = {}): Promise<void> {
  const { x, y } = await middleOf(target);
  const devTools = await page.context().newCDPSession(page);
  const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
    devTools.send('Input.dispatchTouchEvent', { type, touchPoints });
  await send('touchStart', { x, y });
  if (byX) await send('touchMove', { x: x + byX / 2, y });
  if (byX) await send('touchMove', { x: x + byX, y });
  await pause(page, heldMs);
  await send('touchEnd');
  await rest(page);
}

async function openBlocks(options: { touch?: boolean } = {}): Promise<Page> {
  const { page } = await openApp({ at: '#gallery/blocks', locale: 'en', ...options });
  await rows(page).first().waitFor();
  return page;
}

test('a finger taps or holds a row, and never presses the dialog that its tap has opened', async () => {
  const page = await openBlocks({ touch: true });
  await touch(page, rows(page).nth(0));
  await touch(page, rows(page).nth(1), { heldMs: LONG_MS });
  await touch(page, rows(page).nth(0), { byX: 40 });
  await said(page).toBe('tap 0, long tap 1');
  await expect.poll(() => page.locator('.category .state-checked').count()).toBe(1);

  await touch(page, rows(page).nth(2));
  await page.getByRole('dialog').waitFor();
  await said(page).toBe('tap 0, long tap 1, tap 2');
  await touch(page, page.getByRole('button', { name: 'Delete', exact: true }));
  await said(page).toBe('tap 0, long tap 1, tap 2, deleted');
});

test('a double tap opens an issue, and does not press what lies there in its dialog', async () => {
  const at = addressOf('project-remarks', projects.sectionA);
  const { page } = await openApp({ as: 'orlova', at, width: 390, touch: true });
  const cards = page.locator('.task-card');
  const dialog = page.getByRole('dialog');
  const complete = dialog.getByRole('button', { name: 'Complete', exact: true });
  await cards.first().waitFor();
  await rest(page);
  await cards.first().tap();
  await complete.waitFor();
  await rest(page);
  const { x, y } = await middleOf(complete);
  await page.keyboard.press('Escape');
  await dialog.waitFor({ state: 'detached' });
  await cards.nth(5).evaluate((card) => card.scrollIntoView());
  await rest(page);

  // On a busy machine the second tap would come too late. It bears the time of the first.
  const devTools = await page.context().newCDPSession(page);
  const timestamp = Date.now() / 1000;
  const tap = async () => {
    await devTools.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x, y }], timestamp });
    await devTools.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [], timestamp });
  };
  await tap();
  await complete.waitFor();
  await tap();
  await rest(page);
  expect(await complete.getAttribute('aria-pressed')).toBe('false');
  await complete.tap();
  await expect.poll(() => complete.getAttribute('aria-pressed')).toBe('true');
});

test('a click after a double click counts', async () => {
  const page = await openBlocks();
  await rows(page).nth(0).dblclick();
  await rest(page);
  await rows(page).nth(1).click();
  await said(page).toBe('tap 0, tap 1');
  await rest(page);
  await page.locator('.toggle-item').nth(1).press('Enter');
  await expect.poll(() => page.locator('.toggle-item.state-on').count()).toBe(2);
});

test.each([{ touch: true }, { touch: false }])(
  'a slider follows its pointer within its bounds: %o',
  async (options) => {
    const page = await openBlocks(options);
    const handle = page.locator('.sample-handle');
    const width = (await page.locator('.sample-track').boundingBox())!.width;
    const drag = async (byX: number) => {
      if (options.touch) return touch(page, handle, { byX });
      const { x, y } = await middleOf(handle);
      await page.mouse.move(x, y);
      await page.mouse.down();
      await page.mouse.move(x + byX, y, { steps: 3 });
      await page.mouse.up();
    };
    await handle.scrollIntoViewIfNeeded();
    await drag(width * 0.25);
    await drag(-width * 0.5);
    await said(page).toBe('at 55, at 20');
  },
);
