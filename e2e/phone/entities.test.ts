import { expect, test } from 'vitest';
import { connect } from '../../local/server/http/connect.ts';
import { organizations } from '../../local/server/sample/people.ts';
import { projects } from '../../local/server/sample/places.ts';
import { awaitSync } from '../steps/flightMode.ts';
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

test('an organisation that is renamed has its new name beside its people also after a restart', async () => {
  const { page, space } = await openApp({
    as: 'petrov',
    at: addressOf('project-remarks', projects.sectionA),
    phone: true,
  });
  const people = page.locator('.task-people').first();
  await people.getByText('Монолит-Сервис').waitFor();
  await awaitSync(page);
  const admin = await connect(space.url, 'admin');
  const patch = [{ op: 'replace', path: '/name', value: 'Монолит-Север' }];
  await admin.send('PATCH', '/nrs/organization', { ids: [organizations[1]!.id], patch });
  await people.getByText('Монолит-Север').waitFor();
  await page.reload();
  await people.waitFor();
  await expect.poll(() => people.textContent()).toContain('Монолит-Север');
});
