import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openApp, type OpenOptions } from './journey.ts';

async function traceOf(page: Page): Promise<string[]> {
  await page.locator('.kv-loading-hide').waitFor({ state: 'attached' });
  const marks = await page.evaluate(() => performance.getEntriesByType('mark').map(({ name }) => name));
  return marks.filter((name) => name.startsWith('start: ')).map((name) => name.slice(7));
}

const HOOKS = [
  'started configuration',
  'started language',
  'started keyboard',
  'started links',
  'started stream',
  'started address',
  'started pages',
  'started pages',
  'started pages',
  'end',
  'startEnd loading cover',
  'startEnd organisation',
  'startEnd error reporter',
  'startEnd address',
  'startEnd application',
];

const PENDING = { 'subnet-pre': { subnet: { name: 'Мостострой' } } };

test.each<[string, OpenOptions, string[], string]>([
  [
    'in a browser',
    {},
    ['wait device', 'wait subnet', 'release subnet', 'document ready', 'domReady device', 'release device', 'begin'],
    'Tarnell',
  ],
  [
    'on a phone, after its files are at hand',
    { phone: true },
    [
      ...['wait device', 'wait file-api', 'wait subnet', 'document ready', 'domReady device'],
      ...['release device', 'release file-api', 'release subnet', 'begin'],
    ],
    'Tarnell',
  ],
  [
    'on a phone that keeps no files',
    { phone: true, stored: { scc: { def: { fileApi: { enable: false } } } } },
    [
      ...['wait device', 'wait file-api', 'wait subnet', 'document ready', 'domReady device'],
      ...['release device', 'release file-api', 'release subnet', 'begin'],
    ],
    'Tarnell',
  ],
  [
    'in a browser with a pending configuration',
    { stored: PENDING },
    ['wait device', 'wait subnet', 'release subnet', 'document ready', 'domReady device', 'release device', 'begin'],
    'Мостострой',
  ],
  [
    'on a phone with a pending configuration, which opens its own files before the start',
    { phone: true, stored: PENDING },
    [
      ...['wait device', 'wait file-api', 'wait subnet', 'document ready', 'domReady device'],
      ...['release device', 'release file-api', 'wait file-api', 'release file-api', 'release subnet', 'begin'],
    ],
    'Мостострой',
  ],
])('the app starts in order %s', async (_, options, waits, organisation) => {
  const { page } = await openApp({ at: '#gallery/overview', ...options });
  expect(await traceOf(page)).toEqual([...waits, ...HOOKS]);
  expect(await page.locator('header small').textContent()).toBe(organisation);
  expect(await page.evaluate(() => localStorage.getItem('kv-subnet-pre'))).toBeNull();
});
