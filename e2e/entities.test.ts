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
  const stored = { scc: { def: { maxInactiveSessionTime: 0.05 } } };
  const { page, space } = await openApp({ as: 'admin', at: AT, stored });
  await page.locator('input[value="James Clarke"]').waitFor();
  await expect.poll(async () => (await space.requests('POST /nrs/user/logout')).length).toBe(1);
});
