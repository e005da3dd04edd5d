import { expect, test } from 'vitest';
import { accounts } from '../local/server/sample/accounts.ts';
import { openApp, type Space } from './journey.ts';

async function setRights(space: Space, name: string, policy: string[]): Promise<void> {
  const admin = (await space.logIn('admin')) as { accessToken: string };
  const userId = accounts.find(({ email }) => email.startsWith(`${name}@`))!.id;
  await fetch(`${space.url}/nrs/permission`, {
    method: 'POST',
    headers: { 'x-auth-token': admin.accessToken },
    body: JSON.stringify({ userId, policy }),
  });
}

test('a right that is granted or taken away on the server counts at once', async () => {
  const { page, space } = await openApp({ as: 'petrov', at: '#gallery/rights' });
  const allowed = () => page.locator('[data-allowed=true]').allTextContents();
  await expect.poll(allowed).toEqual(['See organisationsyes', 'See contractsyes', 'See categoriesyes']);

  await setRights(space, 'petrov', ['org:read', 'project:create']);
  await expect.poll(allowed).toEqual(['Create projectsyes', 'See organisationsyes']);
});
