import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { findSerious } from '../steps/findSerious.ts';
import { openApp } from '../steps/journey.ts';
import { openSample, said, tap } from '../steps/olderPages.ts';
import { notice } from '../steps/projectPages.ts';

const popup = (page: Page) => page.locator('.modal-edit-task:visible');
const rows = (page: Page) => popup(page).locator('.def-item:visible');
const row = (page: Page, text: string) => rows(page).filter({ hasText: text }).first();
const texts = (page: Page) =>
  expect.poll(() => rows(page).locator('.def-title-sub-t:visible, .type-folder .def-title-sub-b').allTextContents());
const title = (page: Page) => expect.poll(() => popup(page).locator('.page-name').textContent());
const search = (page: Page, text: string) => popup(page).getByRole('textbox').fill(text);

test('a contract is found among the organisations, and then one of its job types', async () => {
  const { page, space } = await openApp({ as: 'orlova', at: '#gallery/older-widgets', width: 390, touch: true });
  await openSample(page, 'Fields of an issue');
  // The sample reads its task before its buttons work.
  await page.getByText('План 1 этажа').waitFor();
  await tap(page.locator('.sample-job-type'));
  await notice(page, 'Choose a contract first').waitFor();

  await tap(page.locator('.sample-contract'));
  await row(page, 'Монолит-Сервис').waitFor();
  expect(await findSerious(page, '.modal-edit-task')).toEqual([]);
  await search(page, '44');
  await texts(page).toEqual(['NQ-0044']);
  await search(page, '');
  await tap(row(page, 'Монолит-Сервис'));
  await title(page).toBe('Монолит-Сервис');
  await search(page, 'NQ');
  await popup(page).getByText('Nothing found').waitFor();
  await search(page, '');
  await tap(row(page, 'Дополнительные соглашения'));
  await texts(page).toEqual(['14/2026-1', '14/2026-2']);
  await search(page, 'рампы');
  await texts(page).toEqual(['14/2026-1']);
  await tap(popup(page).getByRole('button', { name: 'Back' }));
  await title(page).toBe('Монолит-Сервис');
  await tap(popup(page).getByRole('button', { name: 'Close' }));
  await said(page).toBe('1. Closed: Монолит-Сервис');

  await tap(page.locator('.sample-contract'));
  await tap(row(page, 'Монолит-Сервис'));
  await tap(row(page, 'Монолитный каркас'));
  await said(page).toBe('2. Chosen: 14/2026');

  await tap(page.locator('.sample-job-type'));
  await expect.poll(() => rows(page).count()).toBe(50);
  await search(page, 'лестниц');
  await expect.poll(() => rows(page).count()).toBe(7);
  await search(page, '');
  await expect.poll(() => rows(page).count()).toBe(50);
  await space.setFaults({ match: 'GET /nrs/1c/jobtype', nth: 1, refuse: 188 });
  await tap(popup(page).getByRole('button', { name: 'Show more...' }));
  await page.getByRole('alert').getByRole('button').click();
  await tap(popup(page).getByRole('button', { name: 'Show more...' }));
  await expect.poll(() => rows(page).count()).toBe(56);
  const last = await rows(page).last().locator('.def-title-sub-t').textContent();
  await tap(rows(page).last());
  await said(page).toBe(`3. Chosen: ${last}`);
});

test('the path of a task is shortened where it does not fit, unfolds, and opens its projects', async () => {
  const { page } = await openApp({ as: 'orlova', at: '#gallery/older-widgets' });
  await openSample(page, 'Fields of an issue');
  const names = () => page.locator('.task-path .path-name').allTextContents();
  const whole = ['ЖК «Речной»', 'Корпус 1', 'Секция А', 'АР — архитектурные решения', 'План 1 этажа'];
  const toggle = page.locator('.change-path-type');
  await expect.poll(names).toEqual(whole);
  await expect.poll(() => toggle.isVisible()).toBe(false);

  await page.setViewportSize({ width: 390, height: 800 });
  await expect.poll(names).toEqual(['…', 'План 1 этажа']);
  await tap(toggle);
  await expect.poll(names).toEqual(whole);
  await tap(toggle);
  await expect.poll(names).toEqual(['…', 'План 1 этажа']);
  await tap(toggle);
  await tap(page.getByText('Секция А'));
  await expect.poll(() => page.url()).toMatch(/#\/project-works\/pj=/);
});
