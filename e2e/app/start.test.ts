import { expect, test } from 'vitest';
import { openApp } from '../steps/journey.ts';
import { expectDashboardOf, goTo } from '../steps/loginPage.ts';

test.each([{}, { phone: true }])('the app starts in a fresh space: %o', async (options) => {
  const { page, errors } = await openApp(options);
  await page.locator('.kv-loading-hide').waitFor({ state: 'attached' });
  expect(errors).toEqual([]);
});

/** The limit is 300 KB. The rest is kept in reserve, so that an urgent change never has to make room first. */
const MOST_KB = 280;
const MOST_REQUESTS = 12;

test(`up to the login page the app is a download of less than ${MOST_KB} KB, which the page asks for at once`, async () => {
  const { page } = await openApp();
  // Routing also switches the cache off. The gallery is no part of what users load.
  await page.route('**/gallery.js', (route) => route.abort());
  await page.reload();
  await page.getByLabel('Email').waitFor();
  const files = await page.evaluate(() =>
    ['navigation', 'resource']
      .flatMap((type) => performance.getEntriesByType(type) as PerformanceResourceTiming[])
      .map(({ name, transferSize }) => ({ path: new URL(name, location.href).pathname, kb: transferSize / 1024 })),
  );
  // The typeface follows once the form stands.
  const needed = files.filter(({ path }) => !path.endsWith('.woff2'));
  const kb = needed.reduce((sum, file) => sum + file.kb, 0);
  expect(kb).toBeGreaterThan(100);
  expect(kb).toBeLessThan(MOST_KB);
  expect(needed.length).toBeLessThanOrEqual(MOST_REQUESTS);

  const html = await (await fetch(page.url())).text();
  expect(needed.filter(({ path }) => path.endsWith('.js') && !html.includes(path))).toEqual([]);
  const loadedFonts = () => [...document.fonts].filter(({ status }) => status === 'loaded').map(({ family }) => family);
  await expect.poll(() => page.evaluate(loadedFonts)).toContain('Inter');
});

test('an update of the server while the app is open: the next screen offers the new version, and opens with it', async () => {
  const { page, space } = await openApp({ as: 'petrov', plain: { isOpenOnboardingSchedule: 'false' } });
  await expectDashboardOf(page, 'Игорь Петров');
  const html = await (await fetch(`${space.url}/`)).text();
  // A page that shows a question cannot change its routes.
  const questions: string[] = [];
  const updated = html.replace('assets/index-', 'assets/newer-');
  await page.route('**/assets/*.js', (route) =>
    questions.length ? route.continue() : route.fulfill({ status: 404, body: '' }),
  );
  await page.route(`${space.url}/`, (route) =>
    questions.length ? route.continue() : route.fulfill({ contentType: 'text/html', body: updated }),
  );
  page.on('dialog', (dialog) => {
    questions.push(dialog.message());
    void dialog.accept();
  });
  await goTo(page, '#/schedule');
  await page.getByText('Emergency lighting, car park', { exact: true }).waitFor();
  expect(questions).toEqual(['There is a new version of the app. Load it now? Unsaved changes will be lost.']);
});
