import { expect, test } from 'vitest';
import { openApp } from './journey.ts';

const AT = '#gallery/entities';

test('people are shown by type, renamed, and the change reaches other windows', async () => {
  const { page, space } = await openApp({ as: 'admin', at: AT });
  const other = await openApp({ as: 'orlova', at: AT, space });
  const nameOf = (name: string) => page.locator(`input[value="${name}"]`);
  await nameOf('James Clarke').fill('James T. Clarke');
  await page.getByRole('button', { name: 'Save' }).click();
  await other.page.locator('input[value="James T. Clarke"]').waitFor();
  await nameOf('James T. Clarke').waitFor();

  const [request] = await space.requests('PATCH /nrs/user');
  expect(request!.body).toMatchObject({ patch: [{ op: 'replace', path: '/name', value: 'James T. Clarke' }] });

  await page.getByRole('button', { name: 'Organisations' }).click();
  await nameOf('North Quay Electrical').waitFor();
});

test('the server hears of a logout after a long rest', async () => {
  const stored = { scc: { def: { maxInactiveSessionTime: 10 } } };
  const { page, space } = await openApp({ as: 'admin', at: AT, stored, clock: true });
  // The rest is counted from the last thing that the user did.
  await page.locator('input[value="James Clarke"]').click();
  await page.clock.fastForward('10:01');
  await expect.poll(async () => (await space.requests('POST /nrs/user/logout')).length).toBe(1);
});

test('a project renamed by one user changes before the eyes of another, also after a gap in the connection', async () => {
  const { page, space } = await openApp({ as: 'admin', at: AT });
  const other = await openApp({ as: 'orlova', at: AT, space, clock: true });
  for (const { page: window } of [{ page }, other]) await window.getByRole('button', { name: 'Projects' }).click();
  const rename = async (from: string, to: string) => {
    await page.locator(`input[value="${from}"]`).fill(to);
    await page.getByRole('button', { name: 'Save' }).click();
    await page.locator(`input[value="${to}"]`).waitFor();
  };
  await rename('Корпус 2', 'Корпус 2, север');
  await other.page.locator('input[value="Корпус 2, север"]').waitFor();

  await space.setFaults({ match: '', closeSockets: true });
  await rename('Корпус 2, север', 'Корпус 3');
  await other.page.clock.fastForward(6000);
  await other.page.locator('input[value="Корпус 3"]').waitFor();
});

test('all that belongs to tasks can be read', async () => {
  const { page } = await openApp({ as: 'admin', at: AT });
  const examples = {
    Categories: 'Монолитные работы',
    Issues: 'Трещина в штукатурке у лифтового холла',
    Files: 'Холл-1.png',
    Norms: 'Ровность стяжки',
    'Documents of norms': 'Отделочные работы. Правила приёмки',
    Contracts: 'Монолитные и отделочные работы, корпус 1',
  };
  for (const [kind, name] of Object.entries(examples)) {
    await page.getByRole('button', { name: kind, exact: true }).click();
    await page.locator(`input[value="${name}"]`).waitFor();
  }
});
