import { expect, test } from 'vitest';
import { openApp } from './journey.ts';

test.each([{}, { phone: true }])('the app starts in a fresh space: %o', async (options) => {
  const { page, errors } = await openApp(options);
  await page.locator('.kv-loading-hide').waitFor({ state: 'attached' });
  expect(errors).toEqual([]);
});

test('up to the login page the app is a download of less than 300 KB', async () => {
  const { page } = await openApp();
  // Routing also switches the cache off. The gallery is no part of what users load.
  await page.route('**/gallery.js', (route) => route.abort());
  await page.reload();
  await page.getByLabel('Email').waitFor();
  const bytes = await page.evaluate(() =>
    (performance.getEntries() as PerformanceResourceTiming[]).reduce((sum, file) => sum + (file.transferSize ?? 0), 0),
  );
  expect(bytes / 1024).toBeGreaterThan(100);
  expect(bytes / 1024).toBeLessThan(300);
});
