import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { findHardToHit } from '../steps/findHardToHit.ts';
import { findSerious } from '../steps/findSerious.ts';
import { openApp } from '../steps/journey.ts';
import { rest, tap } from '../steps/olderPages.ts';

const AT = '#/help';

/** Notes what the page would open, instead of opening it. */
async function noteOpened(page: Page): Promise<() => Promise<string[]>> {
  const opened = await page.evaluateHandle(() => {
    const addresses: string[] = [];
    const note = (address?: string | URL, target?: string) => {
      addresses.push(`${target} ${String(address)}`);
      return window;
    };
    window.open = note;
    if (globalThis.phoneBridge) Object.assign(globalThis.phoneBridge.inAppBrowser!, { open: note });
    return addresses;
  });
  return () => opened.evaluate((addresses) => addresses.splice(0));
}

test.each([
  { as: 'orlova', locale: 'ru', phone: true, target: '_system', site: 'tarnell-example.ru' },
  { as: 'clarke', locale: 'en', phone: false, target: '_blank', site: 'tarnell-example.com' },
] as const)('each row of the help opens its address: $locale, phone $phone', async ({ target, site, ...options }) => {
  const { page, space } = await openApp({ ...options, at: AT, width: 1440 });
  const visible = page.locator('.page-help .def-item').filter({ visible: true });
  await visible.first().waitFor();
  await rest(page);
  expect([...(await findSerious(page, '.page-help')), ...(await findHardToHit(page, '.page-help'))]).toEqual([]);
  const opened = await noteOpened(page);
  for (const row of await visible.all()) await tap(row);
  await expect
    .poll(() => opened())
    .toEqual([
      ...['manual', 'troubleshooting', 'video-lessons'].map((name) => `${target} ${space.url}/pages/${name}`),
      '_self tel:+70000000100',
      `${target} mailto:support@${site}`,
      `${target} https://${site}`,
      ...(options.phone ? [`${target} ${space.url}/pages/app-android`] : []),
    ]);
  expect((await fetch(`${space.url}/pages/manual`)).status).toBe(200);
});
