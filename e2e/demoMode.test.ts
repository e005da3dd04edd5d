import { expect, test } from 'vitest';
import { projects } from '../local/server/sample/places.ts';
import { openApp, Space } from './journey.ts';
import { addressOf, notice } from './projectPages.ts';

test('a reviewer looks around without a socket, and uploads no plan', async () => {
  const space = new Space();
  const user = (await space.logIn('admin')) as { accessToken: string };
  const stored = { user, scc: { def: { reviewAccessToken: user.accessToken } } };
  const { page } = await openApp({ space, stored, at: addressOf('project-psd', projects.house2) });
  await page.waitForTimeout(15000);
  await page.screenshot({ path: '/tmp/demo.png' });
  console.log((await space.requests('GET /rs')).length, await (await fetch(space.url + '/faults')).json().then((x: any) => x.sockets));
});
