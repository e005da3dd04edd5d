import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openApp } from '../steps/journey.ts';
import { pause } from '../steps/network.ts';
import { BETWEEN_TAPS_MS } from '../steps/olderPages.ts';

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
