/*
 * Walks through the download of two plans on a phone, then cuts the connection, reloads and visits
 * four sheets by address. The count of cached rows is what the test asserts; the state without a
 * connection is recorded in screenshots and in the console.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { projects, sheets } from '../local/server/sample/places.ts';
import { openApp } from './journey.ts';
import { rest, tap } from './olderPages.ts';
import { addressOf } from './projectPages.ts';

const row = (page: Page, name: string) => page.locator('.all-psd-container .def-item', { hasText: name });

test('plans are chosen from the list, and open without a connection', async () => {
  const { page, errors, space } = await openApp({
    as: 'admin',
    phone: true,
    at: addressOf('project-psd', projects.riverside),
  });
  await page.locator('.do-go-to-all-psd').waitFor();
  await rest(page);
  await tap(page.locator('.do-go-to-all-psd'));
  await row(page, 'План 1 этажа').waitFor();
  await tap(row(page, 'План 1 этажа'));
  await tap(row(page, 'Фасад 1–12'));
  await tap(page.locator('.download'));
  await page.screenshot({ path: '/tmp/G/list3.png' });
  // Both downloads must be complete before flight mode is set, since nothing more can arrive after
  // it.
  await expect.poll(() => page.locator('.state-cached').count()).toBe(2);
  await page.screenshot({ path: '/tmp/G/list4.png' });
  await page.evaluate(() => globalThis.localPhone!.setFlightMode(true));
  await page.reload();
  page.on('console', (m) => console.log(m.text()));
  await page.waitForTimeout(8000);
  await page.screenshot({ path: '/tmp/G/off1.png' });
  for (const [i, sheet] of [sheets.firstFloor, sheets.firstFloorDoors, sheets.facade, sheets.slab].entries()) {
    // The plan's id is the last segment of the ancestry up to its colon: x:A/p7:PLAN gives p7.
    // Changing the hash then moves between sheets without a reload.
    const plan = sheet.ancestry!.split('/').at(-1)!.split(':')[0];
    await page.evaluate((hash) => void (location.hash = hash), `#/editor/pl=${plan}/st=${sheet.id}`);
    await page.waitForTimeout(4000);
    await page.screenshot({ path: `/tmp/G/off-sheet${i}.png` });
  }
  console.log(errors, await space.requests());
});
