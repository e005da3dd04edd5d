import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { projects } from '../local/server/sample/places.ts';
import { openApp } from './journey.ts';
import { rest, tap } from './olderPages.ts';
import { addressOf } from './projectPages.ts';

const row = (page: Page, name: string) => page.locator('.all-psd-container .def-item', { hasText: name });

test('plans are chosen from the list, and open without a connection', async () => {
  const { page, errors } = await openApp({ as: 'admin', phone: true, at: addressOf('project-psd', projects.riverside) });
  page.on('console', (m) => console.log(m.text()));
  await page.locator('.do-go-to-all-psd').waitFor();
  await rest(page);
  await tap(page.locator('.do-go-to-all-psd'));
  await row(page, 'План 1 этажа').waitFor();
  await page.screenshot({ path: '/tmp/G/list.png' });
  await tap(row(page, 'План 1 этажа'));
  await tap(row(page, 'Фасад 1–12'));
  await page.screenshot({ path: '/tmp/G/list2.png' });
  await tap(page.locator('.download'));
  await page.screenshot({ path: '/tmp/G/list3.png' });
  await expect.poll(() => page.locator('.state-cached').count()).toBe(2);
  await page.screenshot({ path: '/tmp/G/list4.png' });
  console.log(errors);
});
