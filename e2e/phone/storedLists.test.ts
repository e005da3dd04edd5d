/*
 * Opens the app as a phone on a nested project and follows its stored project list through three
 * states: read in flight mode, changed by a colleague's rename, and damaged. The breadcrumb shows
 * what the page has made of the list. The request log tells a catch-up through the commands from a
 * load through the manifest.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { connect } from '../../local/server/http/connect.ts';
import { projects } from '../../local/server/sample/places.ts';
import { awaitSync, setFlightMode } from '../steps/flightMode.ts';
import { openApp } from '../steps/journey.ts';
import { addressOf, notice } from '../steps/projectPages.ts';

const breadcrumb = (page: Page) => expect.poll(() => page.locator('.project-path').textContent());

test('the project tree is there without a connection, and then takes what a colleague has changed without a new load, which only a damaged list needs', async () => {
  const at = addressOf('project-psd', projects.sectionA);
  const { page, space } = await openApp({ as: 'admin', phone: true, at });
  await awaitSync(page);
  await setFlightMode(page, true);
  await page.reload();
  await breadcrumb(page).toBe('Projects/ЖК «Речной»/Корпус 1/Секция А');

  const colleague = await connect(space.url, 'orlova');
  const patch = [{ op: 'replace', path: '/name', value: 'Корпус 1А' }];
  await colleague.send('PATCH', '/nrs/project', { ids: [projects.house1.id], patch });
  await space.clearFaults();
  await setFlightMode(page, false);
  await breadcrumb(page).toBe('Projects/ЖК «Речной»/Корпус 1А/Секция А');
  await expect.poll(() => page.evaluate(() => localStorage.getItem('kv-qu-v2|projects'))).toContain('Корпус 1А');
  await expect.poll(async () => (await space.requests('GET /rs/commands/read')).length).toBeGreaterThan(0);
  // An empty list passes at the first look, so this has to follow the waits above, which show that
  // the rename has already reached the page and the stored list.
  await expect.poll(() => space.requests('GET /rs/manifest')).toEqual([]);

  // Session storage outlives a reload of the same tab, so the fault is in place when the next
  // start reads the list.
  await page.evaluate(() => {
    const fault = { operation: 'readText', path: 'qu-v2.projects', code: 4 };
    sessionStorage.setItem('local-phone', JSON.stringify({ faults: [fault] }));
  });
  await page.reload();
  await notice(page, 'Some of the data on the device is damaged').waitFor();
  await breadcrumb(page).toBe('Projects/ЖК «Речной»/Корпус 1А/Секция А');
  await expect.poll(async () => (await space.requests('GET /rs/manifest')).length).toBeGreaterThan(0);
});
