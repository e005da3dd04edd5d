import { expect, test } from 'vitest';
import { connect } from '../../local/server/http/connect.ts';
import { projects } from '../../local/server/sample/places.ts';
import { openApp } from '../steps/journey.ts';
import { waitUntilQuiet } from '../steps/network.ts';
import { addressOf } from '../steps/projectPages.ts';

const at = addressOf('project-works', projects.riverside);

test('the server hears of a logout after a long rest', async () => {
  const stored = { scc: { def: { maxInactiveSessionTime: 10 } } };
  const { page, space } = await openApp({ as: 'admin', at, stored, clock: true });
  // The rest is counted from the last thing that the user did.
  await page.locator('.page-project-works .n-title').click();
  await page.clock.fastForward('10:01');
  await expect.poll(async () => (await space.requests('POST /nrs/user/logout')).length).toBe(1);
});

test('a project that is renamed during a gap in the connection changes before the eyes of others', async () => {
  const { page, space } = await openApp({ as: 'orlova', at, clock: true });
  const admin = await connect(space.url, 'admin');
  await page.locator('.work-name').getByText('Корпус 2').waitFor();
  await waitUntilQuiet(page);
  await space.setFaults({ match: '', closeSockets: true });
  const patch = [{ op: 'replace', path: '/name', value: 'Корпус 3' }];
  await admin.send('PATCH', '/nrs/project', { ids: [projects.house2.id], patch });
  await page.clock.fastForward(6000);
  await page.locator('.work-name').getByText('Корпус 3').waitFor();
});
