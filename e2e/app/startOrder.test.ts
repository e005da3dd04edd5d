import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openApp, type OpenOptions } from '../steps/journey.ts';
import { OVERVIEW } from '../steps/olderPages.ts';

async function traceOf(page: Page): Promise<string[]> {
  await page.locator('.kv-loading-hide').waitFor({ state: 'attached' });
  const marks = await page.evaluate(() => performance.getEntriesByType('mark').map(({ name }) => name));
  return marks.filter((name) => name.startsWith('start: ')).map((name) => name.slice(7));
}

/** Steps that have to come in this order, whoever else takes part. */
const ORDERS = [
  // The configuration decides the language, the servers and the first page.
  ['begin', 'started configuration', 'started language', 'started pages', 'end'],
  ['started configuration', 'started stream', 'started address', 'started pages'],
  // The application chooses its first page when the organisation and the address are known.
  ['end', 'startEnd organisation', 'startEnd address', 'startEnd application'],
  ['startEnd error reporter', 'startEnd application'],
];

/** The waits of those who prepare the device, its files and the organisation. */
const isPreparation = (step: string) => /^(document ready|begin|\w+ (device|file-api|subnet))$/.test(step);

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
  const { page } = await openApp({ at: OVERVIEW, ...options });
  const trace = await traceOf(page);
  expect(trace.filter(isPreparation)).toEqual(waits);
  for (const order of ORDERS) expect([...new Set(trace.filter((step) => order.includes(step)))]).toEqual(order);
  await expect.poll(() => page.locator('header small').textContent()).toBe(organisation);
  await expect.poll(() => page.evaluate(() => localStorage.getItem('kv-subnet-pre'))).toBeNull();
});
