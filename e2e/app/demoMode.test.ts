import { expect, test } from 'vitest';
import { projects } from '../../local/server/sample/places.ts';
import { openApp, Space } from '../steps/journey.ts';
import { addressOf, notice } from '../steps/projectPages.ts';

test('a reviewer looks around without a socket, and uploads no plan', async () => {
  const space = new Space();
  const user = (await space.logIn('admin')) as { accessToken: string };
  const stored = { 'app-lang': 'en', user, scc: { def: { reviewAccessToken: user.accessToken } } };
  const { page } = await openApp({ space, stored, at: addressOf('project-psd', projects.house2) });

  const plan = { name: 'Plan.pdf', mimeType: 'application/pdf', buffer: Buffer.from('a drawing') };
  await page.locator('.add-new-plan input').setInputFiles(plan);
  await notice(page, 'App is working in DEMO mode').waitFor();
  await expect
    .poll(async () => [...(await space.requests('GET /rs')), ...(await space.requests('POST /nrs/plan'))])
    .toEqual([]);
  await expect.poll(() => space.countSockets()).toBe(0);
});
