import { expect, test } from 'vitest';
import { openApp } from '../steps/journey.ts';
import { OVERVIEW } from '../steps/olderPages.ts';

const PENDING = { 'kv-subnet-pre': '{"val": {"subnet": {"name": "Мостострой"}}}' };

test.each<[string, Record<string, string>, { log: string; organisation?: string; isFull?: boolean }]>([
  ['a configuration cut short', { 'kv-scc': '{"val": {"def": {"id"' }, { log: 'cannot read "scc"' }],
  ['a configuration that is no object', { 'kv-scc': '{"val": {"def": "x"}}' }, { log: 'configuration is damaged' }],
  ['a user cut short', { 'kv-user': '{"val": {"accessToken"' }, { log: 'cannot read "user"' }],
  ['a user that is no object', { 'kv-user': '{"val": ["anna"]}' }, { log: 'user is damaged' }],
  [
    'no room for the configuration it takes',
    PENDING,
    { log: 'quota limit exceed', organisation: 'Мостострой', isFull: true },
  ],
])('the app starts and says so when it finds %s', async (_, items, { log, organisation = 'Tarnell', isFull }) => {
  const { page, errors } = await openApp({ at: OVERVIEW });
  await page.evaluate(
    ([found, fill]) => {
      Object.assign(localStorage, found);
      for (let length = fill ? 2 ** 23 : 0; length >= 1; length /= 2) {
        try {
          localStorage.setItem(`filling-${length}`, 'x'.repeat(length));
        } catch {
          // The next, shorter one may fit.
        }
      }
    },
    [items, isFull] as const,
  );
  await page.reload();
  await page.locator('.kv-loading-hide').waitFor({ state: 'attached' });
  await expect.poll(() => page.locator('header small').textContent()).toBe(organisation);
  expect(errors).toEqual([expect.stringContaining(log)]);
});

test('a browser that blocks cookies, and with them the storage, is told what to allow', async () => {
  const { page } = await openApp({ at: '#gallery/components' });
  await page.addInitScript(() => {
    const refuse = () => {
      throw new DOMException('Access is denied for this document.', 'SecurityError');
    };
    Object.defineProperty(window, 'localStorage', { get: refuse });
  });
  // The app's modules end at the first use of the storage.
  page.removeAllListeners('pageerror');
  await page.reload();
  await page.getByRole('status').getByText('Allow cookies').waitFor();
});
