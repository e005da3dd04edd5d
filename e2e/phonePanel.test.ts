/*
 * Runs the app as a simulated phone in two situations that decide whether it may work: flight
 * mode, which has to last through a reload, and a required package that is not installed. The
 * first is judged by the request log of the server, the second by what the user sees.
 */
import { expect, test } from 'vitest';
import { openApp } from './journey.ts';

test('in flight mode nothing reaches the server, also after a restart, and the app still starts', async () => {
  const { page, space } = await openApp({ as: 'admin', phone: true });
  await page.locator('.kv-loading-hide').waitFor({ state: 'attached' });
  await page.evaluate(() => globalThis.localPhone!.setFlightMode(true));
  await page.reload();
  await page.locator('.kv-loading-hide').waitFor({ state: 'attached' });
  await space.clearFaults();
  // Gives the status of the answer, or undefined when the request fails. Any number therefore
  // proves that the server was reached, even if it refuses the request.
  const read = (path: string) =>
    page.evaluate(async (url) => (await fetch(url, { credentials: 'omit' }).catch(() => undefined))?.status, path);
  expect(await read('nrs/ping/user')).toBeUndefined();
  expect(await page.evaluate(() => globalThis.localPhone!.isOnline)).toBe(false);
  expect(await space.requests()).toEqual([]);

  await page.evaluate(() => globalThis.localPhone!.setFlightMode(false));
  expect(await read('nrs/ping/user')).toBeTypeOf('number');
});

test('a phone without the antivirus that the organisation requires is told so, and the app closes', async () => {
  const organisation = { scc: { def: { requiredPackages: ['com.example.shield'] } } };
  const { page } = await openApp({ as: 'clarke', phone: true, stored: organisation });
  await page.getByText('no trusted antivirus is found').waitFor();
  await page.getByRole('button', { name: 'OK', exact: true }).click();
  await page.getByRole('button', { name: 'Open the app' }).waitFor();
});
