import { expect, test } from 'vitest';
import { openApp } from './journey.ts';

test.each([{}, { phone: true }])('the app starts in a fresh space: %o', async (options) => {
  const { page, errors } = await openApp(options);
  await page.locator('.kv-loading-hide').waitFor({ state: 'attached' });
  expect(errors).toEqual([]);
});
